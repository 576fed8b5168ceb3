using System.Numerics;
using Engine;
using Maps;

namespace Arena;

public enum ZoneUser { Anyone, Character, ButtonUser, Either }
