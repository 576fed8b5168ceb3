/*
 * Numbers the game modes as bytes; 10 and 11 have no name here.
 */
namespace Protocol.Rooms;

public enum GameMode : byte
{
    NONE = 0,
    MURDER_MYSTERY = 1,
    HIDE_N_SEEK = 2,
    COPS_N_ROBBERS = 3,
    /// <summary>
    /// The map of the same name is 3, so never cast between GameMode and GameMap.
    /// </summary>
    SQUID_ROYALE = 4,
    SQUID_ISLAND = 5,
    DEVIL_PLAYGROUND = 6,
    PUMBLE_WAR = 7,
    QUORREL = 8,
    BATTLE_ROYALE = 9,
    ZOMBIE_MODE = 12,
}
