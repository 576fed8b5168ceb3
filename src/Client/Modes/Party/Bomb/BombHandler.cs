using System.Globalization;
using Client;

namespace PassTheBomb;

/// <summary>Stages of a burning fuse.</summary>
public enum BombState { None, ClamState, HotState, HotterState, ExplosiveState, ExplodingState }

/// <summary>A bomb in flight. Shows how many seconds its fuse has burnt, and glows in a colour for the stage of the fuse.</summary>
public sealed class BombHandler : Component
{
    /// <summary>Stages of a fuse, in order, each with the earliest and the latest time at which it ends, in seconds since the fuse was lit.</summary>
    static readonly (BombState State, float Least, float Most, Color Glow)[] sStages =
    [
        (BombState.ClamState, 7.8f, 7.8f, Color.Parse("#169100")!.Value),
        (BombState.HotState, 8, 10.2f, Color.Parse("#901400")!.Value),
        (BombState.HotterState, 12, 14.2f, Color.Parse("#FF0003")!.Value),
        (BombState.ExplosiveState, 16, 18.2f, Color.Parse("#0003FF")!.Value),
        (BombState.ExplodingState, 20, 20, Color.Parse("#FFFF00")!.Value),
    ];

    [Field] Graphic m_bombMaterial = null!;
    [Field] Label m_bombTimerTxt = null!;

    /// <summary>Seconds after which each stage of this bomb's fuse ends.</summary>
    readonly float[] mBombThresholds = [.. sStages.Select(stage => RandomBetween(stage.Least, stage.Most))];

    BombState mBombState;

    /// <param name="burnt">Seconds since the fuse was lit.</param>
    public void SetBombExplodeTimer(float burnt)
    {
        m_bombTimerTxt.Text = ((int)burnt).ToString(CultureInfo.InvariantCulture);
        UpdateBombState(burnt);
    }

    void UpdateBombState(float burnt)
    {
        int stage = Array.FindIndex(mBombThresholds, until => burnt <= until);
        if (stage < 0 || sStages[stage].State == mBombState) return;
        mBombState = sStages[stage].State;
        ApplyBombMaterial(sStages[stage].Glow);
    }

    void ApplyBombMaterial(Color glow) => m_bombMaterial.Color = glow with { A = m_bombMaterial.Color.A };

    /// <summary>Returns a random number with one decimal place.</summary>
    static float RandomBetween(float least, float most) => MathF.Round(least + (most - least) * App.Random.NextSingle(), 1);
}
