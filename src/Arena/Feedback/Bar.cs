using Engine;

namespace Arena;

/// <summary>A bar that shows a share, such as that of health, ammunition or time.</summary>
public class Bar : Component
{
    BarPicture? mPicture;

    /// <summary>Share that is filled, from 0 to 1.</summary>
    public float Value { get; set; } = 1;
    public bool Shown
    {
        get;
        set
        {
            field = value;
            // An enabled graphic that draws nothing would still split the batches in which other graphics are drawn.
            if (mPicture.IsAlive()) mPicture.Enabled = Enabled && value;
        }
    } = true;
    public Color Color { get; set; } = Color.Parse("#8BE04E")!.Value;
    /// <summary>Number of equal parts with lines between them; 0 or 1 for no lines.</summary>
    public int Parts { get; set; }

    protected override void OnCreated()
    {
        mPicture = Node.Add<BarPicture>();
        mPicture.Of = this;
    }

    protected override void OnEnabled() => mPicture!.Enabled = Shown;

    protected override void OnDisabled()
    {
        if (mPicture.IsAlive()) mPicture.Enabled = false;
    }
}
