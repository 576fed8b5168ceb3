using Protocol.Rooms;

namespace Client;

/// <summary>A player's seat in Coin Frenzy: index of the block, and index of the tile in it.</summary>
public readonly record struct MyGridInfo(int MyBlockIndex, int MyTileIndex);

/// <summary>Finds the seats of the players in Coin Frenzy. The server assigns them.</summary>
public sealed class CoinFrenzySpawnPosition : Component
{
    const float kOffscreenY = 40;

    /// <summary>Index of the tile for players without a seat, such as spectators.</summary>
    const int kDefaultSeat = 1;

    [Field] CoinFrenzyBlockManager mBlock = null!;

    public static MyGridInfo GetMyGridInfo(Actor? player)
    {
        int block = BlockOf(player.PlayerIds()?.TeamId);
        // The server counts the tiles from 1.
        int seat = player.GetGFGPosition() is { cPosition: > 0 } position ? position.cPosition - 1 : kDefaultSeat;
        return new(block, seat);
    }

    /// <summary>Index of the block at which a team sits. Players without a team count as being at the first one.</summary>
    static int BlockOf(string? teamId)
    {
        for (int block = 0; block < Ids.TEAM_IDS.Count; block++)
            if (Ids.TEAM_IDS[block] == teamId) return block;
        return 0;
    }

    /// <summary>True if each squad has a block of its own; false if its players sit at different blocks.</summary>
    public static bool GetGFGMode() => PartyRoom.State.Game().FindOne<GoForGoldMode>(Types.GO_FOR_GOLD_SQUAD) is { GFGSquadMode: true };

    /// <summary>Whether the player sits at the block of this team.</summary>
    public static bool IsIn(string teamId, Actor player) => player.PlayerIds()?.TeamId == teamId;

    /// <summary>Position of the player's seat. Players of other blocks are placed outside the screen.</summary>
    public Vector2 GetSpawnPos(Actor player) => IsIn(mBlock.TeamId, player) ? mBlock.listTiles[GetMyGridInfo(player).MyTileIndex].Place : new(0, kOffscreenY);
}
