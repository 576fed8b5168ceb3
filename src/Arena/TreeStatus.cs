/*
 * Tells whether a task has succeeded, failed or needs further updates.
 */
using System.Numerics;
using Engine;
using Maps;

namespace Arena;

public enum TreeStatus { Success, Failure, Running }
