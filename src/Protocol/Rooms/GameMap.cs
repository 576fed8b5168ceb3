/*
 * Numbers the maps as single bytes from 0 to 12, with 0 meaning no map.
 */
namespace Protocol.Rooms;

public enum GameMap : byte
{
    NONE = 0,
    MANSION = 1,
    PRISON = 2,
    SQUID_ROYALE = 3,
    SQUID_ISLAND = 4,
    DEVIL_PLAYGROUND = 5,
    PUMBLE_WAR = 6,
    MUMBAI_MAP = 7,
    MUMBAI_BR = 8,
    DELHI_BR = 9,
    RUMBLE_CITY = 10,
    FTUE_MAP = 11,
    ZOMBIE_MAP = 12,
}
