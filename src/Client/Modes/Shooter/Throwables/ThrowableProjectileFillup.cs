namespace ThrowableWeaponSystem;

/// <summary>The mark on the ground, which fills up until the grenade explodes.</summary>
public sealed class ThrowableProjectileFillup : Component
{
    [Field] Node fillUpTransform = null!;

    public void FillWithDuration(float duration)
    {
        Tween.StopAll(fillUpTransform);
        fillUpTransform.Scale = Vector2.Zero;
        fillUpTransform.Active = true;
        fillUpTransform.ScaleTo(1, 1, duration).With(Ease.Linear).OnEnd(Hide);
    }

    protected override void OnCreated() => Hide();

    void Hide()
    {
        fillUpTransform.Scale = Vector2.Zero;
        fillUpTransform.Active = false;
    }
}
