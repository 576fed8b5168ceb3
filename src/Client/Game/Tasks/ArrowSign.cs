namespace Client;

/// <summary>A word behind an arrow, upright wherever that points.</summary>
public sealed class ArrowSign : Component
{
    [Field] Label mText = null!;

    public string Text
    {
        set => mText.Text = value;
    }

    protected override void OnLateFrame() => Node.WorldAngle = 0;
}
