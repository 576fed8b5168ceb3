using System.Collections;
using Protocol.Rooms;
using SR_MiniTasks.CookieCarve;
using Tarsel.Analytics;

namespace Client;

/// <summary>Shows eliminations in the rounds of the playground: the overlay or message for the local player, the dead bodies and the ghosts.</summary>
public sealed class RoundEliminations : Component
{
    const float kBannerDelay = 3, kReasonTime = 2.3f;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>Tells the local player that they are eliminated, and makes the ghosts visible.</summary>
    /// <param name="overlay">The overlay that shows how it happened; null to show the reason as a message instead.</param>
    /// <param name="time">Seconds until the overlay closes by itself.</param>
    /// <param name="reason">The reason, for rounds with more than one way to be eliminated.</param>
    public void OnMyPlayerDeath(PopUp.Id? overlay, float time, LostReason reason = LostReason.None)
    {
        SRPeople.ShowGhosts();
        if (Game.GameData.GetMyPlayer() is not { IsSpectator: false } me) return;
        QZ_GameEventHandler.Instance().TriggerOnPlayerDeadEvent(me.DeadReason);
        // The elimination banner stays. It takes the place of the hints, which the player no longer needs.
        SRInGameManager.Instance?.HideConsoleMessage();
        SREliminatedMessageScript.Instance?.InitConsoleMessage(kBannerDelay, hideDelay: -1);
        if (overlay is null && reason != LostReason.None) SRInGameManager.Instance?.InitConsoleMessage(reason.Words(), showDelay: 0, kReasonTime);
        if (overlay is not { } overlayId || Game.GameData.Game is { GameStatus: GameStatus.GAME_END }) return;
        // Analytics reports this as "Killed", whatever the reason.
        QZGameAnalyticsDataHandler.Instance.PlayerDeathReason = QZPlayerDeathReason.eKilledByImposter;
        SRKilledOverlay.Open(overlayId, me, time, reason);
    }

    public void OnOtherPlayerDeath(SRPlayerController figure)
    {
        if (Game.GameData.GetMyPlayer() is { IsAlive: true, IsSpectator: false }) figure.HideIfGhost();
        else figure.ShowIfGhost();
    }

    /// <summary>Turns a player into a ghost after a delay, and leaves the dead body behind if the round allows it.</summary>
    public IEnumerator ShowDeadBodyForDiePlayer(SRPlayerController VictimPlrController, float fDelay)
    {
        yield return Wait.Seconds(fDelay);
        // The player may have left the match during the delay.
        bool isFigureGone = !VictimPlrController.IsAlive();
        if (isFigureGone) yield break;
        VictimPlrController.Die(spawnDeadBody: true);
        if (VictimPlrController.mainPlayer) SRPeople.ShowGhosts();
        else OnOtherPlayerDeath(VictimPlrController);
    }

    /// <summary>Adds a player's dead body if the player was eliminated in the current round and the body isn't there yet.</summary>
    public void ShowDeadBodyAfterGameEnd(Player Player)
    {
        if (Player is not { IsDead: true, IsEliminatedFromLastGame: false, DeadAt: { } at }) return;
        if (Game.GameObjectData.DeadbodyDict.ContainsKey(Player.Id)) return;
        // The player may have no figure any more, so the local player's figure creates the body.
        Game.GetMySRPlayerController()?.MakeBody(Player, new(at.GetPosX(), at.GetPosY()));
    }
}
