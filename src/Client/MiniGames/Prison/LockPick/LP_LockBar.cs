namespace JB_MiniTasks.LockPick;

/// <summary>A pin of the lock, on its spring.</summary>
public sealed class LP_LockBar : Component
{
    const float kTintTime = 0.2f;
    static readonly Color sDimColor = new(0.6f, 0.6f, 0.6f);

    [Field] Image BarTopImage = null!, BarBottomImage = null!;
    [Field] public Image Marker = null!;

    /// <summary>Seconds that the pin takes to drop back.</summary>
    [Field] public float AnimationDuration = 1;

    /// <summary>Canvas units that the pin rises in a sixtieth of a second.</summary>
    [Field] public float Speed = 1;

    /// <summary>Called with true when the pin enters the target band, and with false when the pin leaves the band.</summary>
    public Action<LP_LockBar, bool>? Callback { get; set; }

    public void MoveUp(float by) => Node.Position += new Vector2(0, by);

    public void Highlight(bool isLit)
    {
        var color = isLit ? Color.White : sDimColor;
        BarTopImage.TintTo(color, kTintTime);
        BarBottomImage.TintTo(color, kTintTime);
    }

    protected override void OnTriggerEnter(Collider other) => ReportContact(other, isInside: true);
    protected override void OnTriggerLeave(Collider other) => ReportContact(other, isInside: false);

    void ReportContact(Collider other, bool isInside)
    {
        // Contacts with neighbouring pins don't count.
        if (other.Node.Get<LP_LockBar>() is null) Callback?.Invoke(this, isInside);
    }
}
