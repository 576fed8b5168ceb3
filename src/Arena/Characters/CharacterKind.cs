using System.Numerics;
using Engine;
using Maps;

namespace Arena;

public enum CharacterKind { Player, Bot, Network }
