using Engine;

namespace Arena;

/// <summary>A bar that shows a share: health, ammunition, time.</summary>
public class Bar : Component
{
    BarPicture? mPicture;

    /// <summary>0 to 1.</summary>
    public float Value { get; set; } = 1;
    public bool Shown
    {
        get;
        set
        {
            field = value;
            // asked to draw nothing it would still break up what is drawn together
            if (mPicture.IsAlive()) mPicture.Enabled = Enabled && value;
        }
    } = true;
    public Color Color { get; set; } = Color.Parse("#8BE04E")!.Value;
    /// <summary>Equal parts with a line between them; 0 and 1: none.</summary>
    public int Parts { get; set; }

    protected override void OnCreated() => (mPicture = Node.Add<BarPicture>()).Of = this;

    protected override void OnEnabled() => mPicture!.Enabled = Shown;

    protected override void OnDisabled()
    {
        if (mPicture.IsAlive()) mPicture.Enabled = false;
    }
}
