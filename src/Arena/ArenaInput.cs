using System.Numerics;
using Engine;

namespace Arena;

/// <summary>What a player does with his sticks, whatever they are made of.</summary>
public class ArenaInput : Component
{
    bool mAims;
    Vector2 mConsumableAim;

    public string PlayerId { get; set; } = "";
    /// <summary>False: the sticks read as let go.</summary>
    public bool Detects { get; set; } = true;
    public Vector2 PrimaryMovement { get => Detects ? field : Vector2.Zero; set; }
    public Vector2 SecondaryMovement { get => Detects ? field : Vector2.Zero; set; }

    /// <summary>The first aim after a release.</summary>
    public Action? AimStarted { get; set => field = Safely.Set(field, value); }
    public Action<Vector2>? AimInput { get; set => field = Safely.Set(field, value); }
    public Action<Vector2>? AimReleased { get; set => field = Safely.Set(field, value); }

    /// <summary>It was let go in the middle.</summary>
    public Action? AimCancelled { get; set => field = Safely.Set(field, value); }

    /// <summary>The stick that aims what is thrown.</summary>
    public void SetConsumableAim(Vector2 value)
    {
        if (mAims || value == Vector2.Zero)
        {
            Safely.Call(AimInput, value);
        }
        else
        {
            mAims = true;
            Safely.Call(AimStarted);
        }
        mConsumableAim = value;
    }

    public void SetAimInputReleased()
    {
        var wasAiming = mAims;
        mAims = false;
        if (mConsumableAim != Vector2.Zero) Safely.Call(AimReleased, mConsumableAim);
        else if (wasAiming) Safely.Call(AimCancelled);
    }
}
