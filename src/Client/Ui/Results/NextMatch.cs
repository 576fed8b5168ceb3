using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>REPLAY when the room has closed or the player has left it early: among friends it leads back to them, among strangers into the next room.</summary>
sealed class NextMatch
{
    readonly Func<LinkedRoom, Task> mFind;

    NextMatch(Func<LinkedRoom, Task> find) => mFind = find;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>Known while the room still is.</summary>
    public static NextMatch? Now => LastParty.IsAmongStrangers ? AmongStrangers() : new(room => room.GoBack());

    /// <summary>False when there is no line: the player has been told.</summary>
    public bool Find()
    {
        if (!RoomEntry.IsLineGood()) return false;
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickPositive);
        ReplayOffer.LogWayOut("match_end_replay", "Replay", "Game_Screen");
        QZGameAnalyticsDataHandler.SetCurrentMatchJoinType(GameJoinType.Match_End_Replay);
        Game.RestGameEndResponse();
        mFind(new LinkedRoom()).Forget();
        return true;
    }

    /// <summary>An event has a page for that, and may cost something again.</summary>
    static NextMatch? AmongStrangers()
    {
        if (Game.IsGameEvent() || Game.GameData.GetCurrentGamePlayer() is { IsSpectator: true }) return null;
        var (mode, map) = (Game.Mode, Game.Map);
        var card = Game.IsACS() ? RoomEntry.Event : null;
        return card is { eventCustomData.eventFee: not null } ? null : new(room => room.PlayNext(mode, map, card));
    }
}
