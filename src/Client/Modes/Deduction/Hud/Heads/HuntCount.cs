using System.Globalization;
using Protocol.Rooms;

namespace Client;

/// <summary>How many pumbles and devils are left in a devil hunt, as far as everybody knows: whoever lies undiscovered still counts.</summary>
public sealed class HuntCount : Component
{
    const float kEvery = 0.5f;

    [Field] Node mSign = null!, mDevilsSide = null!;
    [Field] Label mPumbles = null!, mDevils = null!;

    static Game? Room => GameManager.GetInstance().GameData.Game;

    /// <summary>Null where ejections don't tell who was a devil.</summary>
    static int? Devils => Room is { DevilsLeft: > 0, GameSettings.EjectReveal: true } room ? room.DevilsLeft : null;

    /// <summary>Once the bodies are cleared away these are all.</summary>
    static int Living => Room?.Players.Count(player => !player.IsSpectator && (player.IsAlive || player.DeadAt is not null)) ?? 0;

    /// <summary>So many more knock-outs and there are as many devils as pumbles; null when nobody can know.</summary>
    public static int? UntilLost => Devils is { } devils ? Living - 2 * devils : null;

    protected override void OnEnabled() => Schedule(Show, 0, kEvery);

    protected override void OnDisabled() => Unschedule(Show);

    void Show()
    {
        bool isHunt = GameManager.GetInstance().Mode == GameMode.MURDER_MYSTERY;
        mSign.Active = isHunt && Room is { GameStatus: GameStatus.IN_PROGRESS } && !MazeManagerScript.IsRunning;
        if (!mSign.Active) return;
        mPumbles.Text = (Living - (Devils ?? 0)).ToString(CultureInfo.InvariantCulture);
        mDevilsSide.Active = Devils is not null;
        mDevils.Text = Devils?.ToString(CultureInfo.InvariantCulture) ?? "";
    }
}
