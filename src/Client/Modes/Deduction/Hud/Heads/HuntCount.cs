using System.Globalization;
using Protocol.Rooms;

namespace Client;

/// <summary>
/// Shows how many pumbles and devils are left in murder mystery. Killed players count until the next meeting, so that the numbers reveal no death.
/// </summary>
public sealed class HuntCount : Component
{
    const float kUpdateInterval = 0.5f;

    [Field] Node mSign = null!, mDevilsSide = null!;
    [Field] Label mPumbles = null!, mDevils = null!;

    static Game? Room => GameManager.GetInstance().GameData.Game;

    /// <summary>
    /// Number of remaining devils; null if players can't know it. They only know it in rooms that reveal the role of each ejected player. In other rooms,
    /// <see cref="Game.DevilsLeft"/> still includes ejected devils.
    /// </summary>
    static int? Devils => Room is { DevilsLeft: > 0, GameSettings.EjectReveal: true } room ? room.DevilsLeft : null;

    /// <summary>Number of players who are alive or whose bodies haven't been cleared away.</summary>
    static int Living => Room?.Players.Count(player => !player.IsSpectator && (player.IsAlive || player.DeadAt is not null)) ?? 0;

    /// <summary>Number of remaining pumbles. Includes the devils if players can't know how many these are.</summary>
    static int Pumbles => Living - (Devils ?? 0);

    /// <summary>Number of further deaths until there are as many devils as pumbles; null if it can't be known.</summary>
    public static int? DeathsUntilLoss => Devils is { } devils ? Pumbles - devils : null;

    protected override void OnEnabled() => Schedule(Show, after: 0, every: kUpdateInterval);

    protected override void OnDisabled() => Unschedule(Show);

    void Show()
    {
        bool isHunt = GameManager.GetInstance().Mode == GameMode.MURDER_MYSTERY;
        mSign.Active = isHunt && Room is { GameStatus: GameStatus.IN_PROGRESS } && !MazeManagerScript.IsRunning;
        if (!mSign.Active) return;
        mPumbles.Text = Pumbles.ToString(CultureInfo.InvariantCulture);
        mDevilsSide.Active = Devils is not null;
        mDevils.Text = Devils?.ToString(CultureInfo.InvariantCulture) ?? "";
    }
}
