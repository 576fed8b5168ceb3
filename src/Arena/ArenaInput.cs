using System.Numerics;
using Engine;

namespace Arena;

/// <summary>Movement and aim of a player, whatever controls they come from.</summary>
public class ArenaInput : Component
{
    bool mIsAiming;
    Vector2 mConsumableAim;

    public string PlayerId { get; set; } = "";
    /// <summary>If false, <see cref="PrimaryMovement"/> and <see cref="SecondaryMovement"/> are zero.</summary>
    public bool Detects { get; set; } = true;
    public Vector2 PrimaryMovement { get => Detects ? field : Vector2.Zero; set; }
    public Vector2 SecondaryMovement { get => Detects ? field : Vector2.Zero; set; }

    /// <summary>Called when the player begins to aim a throw.</summary>
    public Action? AimStarted { get; set; }
    public Action<Vector2>? AimInput { get; set; }
    public Action<Vector2>? AimReleased { get; set; }

    /// <summary>Called when the player stops aiming without a throw.</summary>
    public Action? AimCancelled { get; set; }

    /// <summary>Called with the position of the joystick that aims a throw.</summary>
    public void SetConsumableAim(Vector2 value)
    {
        bool beginsToAim = !mIsAiming && value != Vector2.Zero;
        if (beginsToAim)
        {
            // This first value isn't reported as input.
            mIsAiming = true;
            Safely.Call(AimStarted);
        }
        else
        {
            Safely.Call(AimInput, value);
        }
        mConsumableAim = value;
    }

    /// <summary>Called when the player lets go of the joystick. This throws, or cancels the throw if the joystick is in its middle.</summary>
    public void SetAimInputReleased()
    {
        var wasAiming = mIsAiming;
        mIsAiming = false;
        if (mConsumableAim != Vector2.Zero) Safely.Call(AimReleased, mConsumableAim);
        else if (wasAiming) Safely.Call(AimCancelled);
    }
}
