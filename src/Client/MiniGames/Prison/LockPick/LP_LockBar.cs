namespace JB_MiniTasks.LockPick;

/// <summary>A pin of the lock, on its spring.</summary>
public sealed class LP_LockBar : Component
{
    const float kTints = 0.2f;
    static readonly Color sDim = new(0.6f, 0.6f, 0.6f);

    [Field] Image BarTopImage = null!, BarBottomImage = null!;
    [Field] public Image Marker = null!;

    /// <summary>Seconds until it is down again.</summary>
    [Field] public float AnimationDuration = 1;

    /// <summary>How far it rises in a sixtieth of a second.</summary>
    [Field] public float Speed = 1;

    /// <summary>It came into the band, or left it.</summary>
    public Action<LP_LockBar, bool>? Callback { get; set; }

    public void MoveUp(float by) => Node.Position += new Vector2(0, by);

    public void Highlight(bool isLit)
    {
        BarTopImage.TintTo(isLit ? Color.White : sDim, kTints);
        BarBottomImage.TintTo(isLit ? Color.White : sDim, kTints);
    }

    protected override void OnTriggerEnter(Collider other) => Tell(other, true);
    protected override void OnTriggerLeave(Collider other) => Tell(other, false);

    void Tell(Collider other, bool isInside)
    {
        // its neighbours stand on the same springs
        if (other.Node.Get<LP_LockBar>() is null) Callback?.Invoke(this, isInside);
    }
}
