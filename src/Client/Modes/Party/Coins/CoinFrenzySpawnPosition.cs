using Protocol.Rooms;

namespace Client;

/// <summary>Where somebody sits in coin frenzy: in which room, and on which of its tiles.</summary>
public readonly record struct MyGridInfo(int MyBlockIndex, int MyTileIndex);

/// <summary>The seats of coin frenzy. The room on the server deals them.</summary>
public sealed class CoinFrenzySpawnPosition : Component
{
    const float kAway = 40;
    const int kFirstSeat = 1;

    [Field] CoinFrenzyBlockManager mBlock = null!;

    public static MyGridInfo GetMyGridInfo(Actor? player) => new(
        Ids.TEAM_IDS.Index().FirstOrDefault(room => room.Item == player.PlayerIds()?.TeamId).Index,
        player.GetGFGPosition() is { cPosition: > 0 } sits ? sits.cPosition - 1 : kFirstSeat);

    /// <summary>Each squad has a room of its own; else every room holds one of each.</summary>
    public static bool GetGFGMode() => PartyRoom.State.Game().FindOne<GoForGoldMode>(Types.GO_FOR_GOLD_SQUAD) is { GFGSquadMode: true };

    public static bool IsIn(string room, Actor player) => player.PlayerIds()?.TeamId == room;

    /// <summary>Who sits in another room is out of the picture.</summary>
    public Vector2 GetSpawnPos(Actor player) => IsIn(mBlock.Room, player) ? mBlock.listTiles[GetMyGridInfo(player).MyTileIndex].Place : new(0, kAway);
}
