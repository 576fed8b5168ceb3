/*
 * Fades its group in once, then on each frame recounts the living players from the shared game
 * data, so the numbers follow changes while the panel is visible.
 */
using System.Globalization;
using Protocol.Rooms;

namespace Client;

/// <summary>Shows before a round of the playground how many players are still in, and how many are out.</summary>
public sealed class SRPlayerCountOnRoleRevealScreen : Component
{
    const float kFadeTime = 1;

    [Field] Node mPumbleCountBg = null!;
    [Field] Label txtAlivePumble = null!, txtDeadPumble = null!;
    [Field] FadeGroup mCanvasGroup = null!;

    static GameData Data => GameManager.GetInstance().GameData;

    protected override void OnFirstFrame()
    {
        mCanvasGroup.Alpha = 0;
        mCanvasGroup.FadeTo(1, kFadeTime);
    }

    protected override void OnFrame() => UpdatePumbleCount();

    void UpdatePumbleCount()
    {
        // The pattern also fails when there is no game, so the code after the return can rely on
        // Data.Game.
        mPumbleCountBg.Active = Data is { Mode: GameMode.SQUID_ROYALE, Game.GameStatus: GameStatus.MATCH_INIT };
        if (!mPumbleCountBg.Active) return;
        var room = Data.Game!;
        // A missing player list counts as nobody alive.
        int alive = (room.PlayersInclGameEnd ?? []).Count(player => player is { IsSpectator: false, IsAlive: true });
        txtAlivePumble.Text = alive.ToString(CultureInfo.InvariantCulture);
        // With a CountOf result of 10 and 7 alive, this shows 3.
        txtDeadPumble.Text = (SRPeople.CountOf(room) - alive).ToString(CultureInfo.InvariantCulture);
    }
}
