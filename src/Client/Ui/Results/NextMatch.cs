using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>REPLAY when the room has closed: among strangers one room is as good as another, so it finds the next one.</summary>
/// <param name="mode">That of the match that is over.</param>
/// <param name="card">The one that had started it; null for a plain match.</param>
sealed class NextMatch(GameMode mode, GameEventEntryDetail? card)
{
    static GameManager Game => GameManager.GetInstance();

    /// <summary>Known while the room still is. An event has a page for that, and may cost something again.</summary>
    public static NextMatch? Now =>
        !Game.IsPublic() || Game.IsGameEvent() || Game.GameData.GetCurrentGamePlayer() is { IsSpectator: true } ? null
        : !Game.IsACS() ? new(Game.Mode, null)
        : RoomEntry.Event is { eventCustomData.eventFee: not null } ? null
        : new(Game.Mode, RoomEntry.Event);

    /// <summary>False when there is no line: the player has been told.</summary>
    public bool Find()
    {
        if (!RoomEntry.IsLineGood()) return false;
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickPositive);
        ReplayOffer.LogWayOut("match_end_replay", "Replay", "Game_Screen");
        QZGameAnalyticsDataHandler.SetCurrentMatchJoinType(GameJoinType.Match_End_Replay);
        Game.RestGameEndResponse();
        new LinkedRoom().PlayNext(mode, card).Forget();
        return true;
    }
}
