using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>What REPLAY does after an early elimination, or once the room offers no other match: it leads back to friends, or to another public room.</summary>
sealed class NextMatch
{
    readonly Func<LinkedRoom, Task> mFind;

    NextMatch(Func<LinkedRoom, Task> find) => mFind = find;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>The next match after the current one; null if there is none. To be read before the data of the room is cleared.</summary>
    public static NextMatch? AfterCurrent => LastParty.IsWithoutFriends ? PublicMatch() : new(room => room.RejoinParty());

    /// <summary>Leaves for the next match. If the connection is missing or too slow, tells the player and returns false.</summary>
    public bool TryLeave()
    {
        if (!RoomEntry.CheckConnectionOrShowAlert()) return false;
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickPositive);
        ReplayOffer.LogNextScreen("match_end_replay", "Replay", "Game_Screen");
        QZGameAnalyticsDataHandler.SetCurrentMatchJoinType(GameJoinType.Match_End_Replay);
        Game.RestGameEndResponse();
        mFind(new LinkedRoom()).Forget();
        return true;
    }

    /// <summary>A match in another public room of the same mode. Null for spectators, and for events that have a page of their own or charge a fee.</summary>
    static NextMatch? PublicMatch()
    {
        // True only in classic rooms. Their events have a page of their own.
        bool hasEventPage = Game.IsGameEvent();
        if (hasEventPage || Game.GameData.GetCurrentGamePlayer() is { IsSpectator: true }) return null;
        var mode = Game.Mode;
        var map = Game.Map;
        // The event of an actor-component room; null if the room isn't for an event.
        var entry = RoomEntry.Event;
        bool chargesFee = entry is { eventCustomData.eventFee: not null };
        if (chargesFee) return null;
        return new(room => room.PlayNext(mode, map, entry));
    }
}
