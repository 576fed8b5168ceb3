using System.Numerics;
using Engine;
using Maps;

namespace Arena;

public enum RotationMode { Free, Two, Four, Eight }
