/*
 * Holds the season pass levels for `PassRules.Levels`, under the key `lvls`.
 */
namespace Server;

public sealed record PassLevels(IReadOnlyList<PassLevel> Lvls);
