namespace QZ_MiniTasks.Candles;

/// <summary>The match: let go, it goes out.</summary>
public sealed class CLMatch : DraggableItem
{
    const string MatchFlameStart = "matchstick_lightup", MatchFlameIdle = "matchstick_light_idle";

    [Field] Skeleton Flame = null!;
    [Field] CLDummyMatchStickAnimator mHint = null!;

    public bool IsMatchStickLit { get; private set; }

    protected override void OnEnabled() => PutOut();

    /// <summary>A flame flares up and goes on burning.</summary>
    public static void Ignite(Skeleton flame)
    {
        flame.Node.Active = true;
        flame.Play(0, MatchFlameStart, false);
        flame.Queue(0, MatchFlameIdle, true);
    }

    public void Strike()
    {
        IsMatchStickLit = true;
        Ignite(Flame);
    }

    protected override void PickedUp() => mHint.StopFirstLitUpAnim();

    protected override void Released(Pointer p)
    {
        PutOut();
        GoBack();
        mHint.StartLitUpAnimation();
    }

    void PutOut()
    {
        IsMatchStickLit = false;
        Flame.Node.Active = false;
    }
}
