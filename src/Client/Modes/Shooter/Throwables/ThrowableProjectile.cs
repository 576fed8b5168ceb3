/*
 * Flies a grenade along a list of points that the caller has worked out, so nothing here simulates
 * physics. SetThrowableProjectilePath resets the parts, then starts delayed calls and tweens that
 * run side by side, all timed by the config. The end of the path tween leads to Land, which
 * reports the hit and deactivates the node.
 */
using System.Collections;

namespace ThrowableWeaponSystem;

/// <summary>A grenade in the air. It follows its arc, while its shadow moves over the ground to the target mark.</summary>
public sealed class ThrowableProjectile : Projectile
{
    [Field] Node visualTransform = null!;
    [Field] Node shadowTransform = null!;
    [Field] Node fillerTransform = null!;
    [Field] ThrowableRotate throwableRotate = null!;
    [Field] Action<Vector2>? OnThrowStart;
    [Field] Action<float>? OnGroundAboutToHitTriggerFloat;
    [Field] Action<Vector2>? OnGroundAboutToHitTriggerVector3Final;
    [Field] Action<Vector2>? onGroundHit;
    List<Vector2> _pathPoints = [];

    public void SetThrowableProjectilePath(List<Vector2>? pathPoints, ThrowableProjectilePath.Config throwableProjectilePathConfig,
        ThrowableProjectilePath.Modifiers throwableProjectileModifiers, Action? OnLanded)
    {
        // Without a path there is no flight, so OnLanded isn't called either.
        if (pathPoints is not { Count: > 0 })
        {
            Node.Active = false;
            return;
        }
        var config = throwableProjectilePathConfig;
        var final = pathPoints[^1];
        float flight = config.MaximumDuration;
        _pathPoints = pathPoints;
        Node.WorldPosition = pathPoints[0];
        // Landing only deactivates the node, so offsets and scale from an earlier flight would
        // still be there.
        shadowTransform.Position = Vector2.Zero;
        visualTransform.Position = Vector2.Zero;
        visualTransform.Scale = Vector2.One;
        fillerTransform.Scale = new(config.AreaOfEffectRange);
        fillerTransform.WorldPosition = final;
        ShowInFlight(false);
        OnThrowStart?.Invoke(final);
        Run(CallOnDelay(config.ProjectileShowStartTime, () => ShowInFlight(true)));
        Run(CallOnDelay(config.AboutToHitTriggertime, AnnounceLanding));
        visualTransform.Follow([.. _pathPoints], flight).With(config.SpeedEase).OnEnd(() => Land(final, OnLanded));
        // Takes the same time and easing as the grenade, so that both arrive together.
        shadowTransform.FlyTo(final.X, final.Y, flight).With(config.SpeedEase);
        // A throw up or down the screen can't show its height as an arc, so the size shows it.
        float sideways = throwableProjectileModifiers.Angular;
        // With a MaximumScale of 1.5, an Angular of 0 gives a peak of 1.5, 0.5 gives 1.25, and 1
        // leaves the size unchanged.
        float peak = float.Lerp(config.MaximumScale, 1, sideways);
        // The two halves add up to the flight time, so the size is back at 1 on landing.
        Tween.Row(visualTransform.ScaleTo(peak, peak, flight / 2).With(config.ScaleEaseIn),
            visualTransform.ScaleTo(1, 1, flight / 2).With(config.ScaleEaseOut));
        throwableRotate.SetRotateSpeed(config.ProjectileRotationPerSec);

        void AnnounceLanding()
        {
            // A flight of 1.2 seconds with a trigger time of 0.9 leaves 0.3.
            float timeLeft = flight - config.AboutToHitTriggertime;
            OnGroundAboutToHitTriggerFloat?.Invoke(timeLeft);
            OnGroundAboutToHitTriggerVector3Final?.Invoke(final);
        }
    }

    public IEnumerator CallOnDelay(float time, Action? action)
    {
        if (time > 0) yield return Wait.Seconds(time);
        action?.Invoke();
    }

    /// <summary>Does nothing: the grenade follows its path and has no velocity.</summary>
    protected override void OnStep() { }

    /// <summary>
    /// Deactivates the node last, after the listeners and the caller have been told.
    /// </summary>
    void Land(Vector2 final, Action? onLanded)
    {
        onGroundHit?.Invoke(final);
        if (Burst is not null) Effects.Show(Burst, final);
        onLanded?.Invoke();
        Node.Active = false;
    }

    void ShowInFlight(bool shown) => visualTransform.Active = shadowTransform.Active = shown;
}
