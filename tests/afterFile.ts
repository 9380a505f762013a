import { afterAll } from 'vitest';
import { closeLeftPages } from './driver';

afterAll(closeLeftPages);
