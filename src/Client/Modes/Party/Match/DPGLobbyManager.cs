using Protocol.Rooms;
using QZ.Game;

namespace Client;

/// <summary>Leads out of the lobby of a party: everybody when it begins, and whoever only watches at once.</summary>
public sealed class DPGLobbyManager : Component
{
    [Field] GameLobbyManager mLobby = null!;

    static GameManager Game => GameManager.GetInstance();

    protected override void OnFrame()
    {
        if (Game.Map == GameMap.DEVIL_PLAYGROUND && ShouldMoveToGame()) mLobby.LoadScene(GameMap.DEVIL_PLAYGROUND);
    }

    /// <summary>How many have come, and how many it takes.</summary>
    public static string PlayerCount => $"{Game.GameData.GetInGamePlayers()?.Count ?? 0}/{Game.GameData.State.GeneralSettings()?.minNeeded}";

    /// <summary>Who waits at the pool plays by now, or leads the room: he belongs to the lobby.</summary>
    public static bool IsMissedInLobby => Util.GetGameStatus() is { CurrentStatus: Statuses.LOBBY } && !OnlyWatches;

    /// <summary>Whom the room does not let play for want of gold may be a player again in a moment, and who was left alone here begins himself.</summary>
    static bool OnlyWatches =>
        Game.GameData.State.MyPlayer() is var me && me.IsSpectator() && !me.HasNoTicket() && !Game.GameData.IsHost();

    static bool ShouldMoveToGame() => Util.GetGameStatus() is { } status && (OnlyWatches || status.CurrentStatus == Statuses.IN_PROGRESS);
}
