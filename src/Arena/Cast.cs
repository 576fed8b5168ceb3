/*
 * Shares two static lists of characters with the whole program; both start empty.
 */
using System.Numerics;
using Engine;
using Maps;

namespace Arena;

public static class Cast
{
    public static List<Character> Characters { get; set; } = [];
    public static List<Character> Players { get; set; } = [];
}
