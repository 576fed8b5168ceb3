/*
 * Sorts characters into three kinds; Player is 0 and so the default.
 */
namespace Arena;

public enum CharacterKind { Player, Bot, Network }
