using Protocol.Rooms;

namespace Client;

/// <summary>What it looks like to be out, whatever the round.</summary>
public sealed class RoundEliminations : Component
{
    const float kBannerAfter = 3;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>Tells me with a picture how it happened; then I go on as a ghost among ghosts.</summary>
    public void OnMyPlayerDeath(PopUp.Id? overlay, float time)
    {
        SRPeople.ShowGhosts();
        if (Game.GameData.GetMyPlayer() is not { IsSpectator: false } me) return;
        QZ_GameEventHandler.Instance().TriggerOnPlayerDeadEvent(me.DeadReason);
        SREliminatedMessageScript.Instance?.InitConsoleMessage(kBannerAfter, -1);
        if (overlay is { } picture && Game.GameData.Game is not { GameStatus: GameStatus.GAME_END }) SRKilledOverlay.Open(picture, me, time);
    }

    public void OnOtherPlayerDeath(SRPlayerController figure)
    {
        if (Game.GameData.GetMyPlayer() is { IsAlive: true, IsSpectator: false }) figure.HideIfGhost();
        else figure.ShowIfGhost();
    }

    /// <summary>Before a round I stand out from all others; when it runs they are as large as I.</summary>
    public void ReSetAlphaAndScaleForOtherPlayers()
    {
        bool isReady = Game.GameData.Game is { GameStatus: GameStatus.READY_TO_GO };
        foreach (var figure in Game.SRFigures())
            if (!figure.mainPlayer) figure.Step(isReady);
    }
}
