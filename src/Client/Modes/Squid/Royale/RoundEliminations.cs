using System.Collections;
using Protocol.Rooms;
using SR_MiniTasks.CookieCarve;
using Tarsel.Analytics;

namespace Client;

/// <summary>What it looks like to be out, whatever the round.</summary>
public sealed class RoundEliminations : Component
{
    const float kBannerAfter = 3, kReason = 2.3f;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>Tells me with a picture how it happened, or in words if there is none; then I go on as a ghost among ghosts.</summary>
    /// <param name="reason">Where there is more than one way to drop out.</param>
    public void OnMyPlayerDeath(PopUp.Id? overlay, float time, LostReason reason = LostReason.None)
    {
        SRPeople.ShowGhosts();
        if (Game.GameData.GetMyPlayer() is not { IsSpectator: false } me) return;
        QZ_GameEventHandler.Instance().TriggerOnPlayerDeadEvent(me.DeadReason);
        // the banner stands where the hints do, and who is out needs none
        SRInGameManager.Instance?.HideConsoleMessage();
        SREliminatedMessageScript.Instance?.InitConsoleMessage(kBannerAfter, -1);
        if (overlay is null && reason != LostReason.None) SRInGameManager.Instance?.InitConsoleMessage(reason.Words(), 0, kReason);
        if (overlay is not { } picture || Game.GameData.Game is { GameStatus: GameStatus.GAME_END }) return;
        QZGameAnalyticsDataHandler.Instance.PlayerDeathReason = QZPlayerDeathReason.eKilledByImposter;
        SRKilledOverlay.Open(picture, me, time, reason);
    }

    public void OnOtherPlayerDeath(SRPlayerController figure)
    {
        if (Game.GameData.GetMyPlayer() is { IsAlive: true, IsSpectator: false }) figure.HideIfGhost();
        else figure.ShowIfGhost();
    }

    /// <summary>He has a last moment before he goes on as a ghost.</summary>
    public IEnumerator ShowDeadBodyForDiePlayer(SRPlayerController VictimPlrController, float fDelay)
    {
        yield return Wait.Seconds(fDelay);
        if (!VictimPlrController.IsAlive()) yield break;
        VictimPlrController.Die(true);
        if (VictimPlrController.mainPlayer) SRPeople.ShowGhosts();
        else OnOtherPlayerDeath(VictimPlrController);
    }

    /// <summary>Who fell in the last round while I was away lies where it happened.</summary>
    public void ShowDeadBodyAfterGameEnd(Player Player)
    {
        if (Player is not { IsDead: true, IsEliminatedFromLastGame: false, DeadAt: { } at } || Game.GameObjectData.DeadbodyDict.ContainsKey(Player.Id)) return;
        Game.GetMySRPlayerController()?.MakeBody(Player, new(at.GetPosX(), at.GetPosY()));
    }
}
