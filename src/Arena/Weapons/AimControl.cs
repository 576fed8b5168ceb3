using System.Numerics;
using Engine;
using Maps;

namespace Arena;

public enum AimControl { Off, PrimaryMovement, SecondaryMovement, Mouse, Script, SecondaryThenPrimaryMovement, External }
