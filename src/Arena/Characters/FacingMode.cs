using System.Numerics;
using Engine;
using Maps;

namespace Arena;

public enum FacingMode { None, Movement, Weapon, Both }
