namespace Client;

/// <summary>A word behind an arrow, upright wherever that points, and never under it however long the word is.</summary>
public sealed class ArrowSign : Component
{
    /// <summary>From the middle of the arrow to the word.</summary>
    const float kFree = 0.5f;

    [Field] Label mText = null!;

    public string Text
    {
        set => mText.Text = value;
    }

    protected override void OnLateFrame()
    {
        var arrow = Node.Parent!;
        Node.WorldAngle = 0;
        var (box, free) = (mText.Bounds, kFree * arrow.Scale.X);
        var (up, right) = MathF.SinCos(float.DegreesToRadians(arrow.WorldAngle + 90));
        float away = MathF.Min((box.Width / 2 + free) / MathF.Abs(right), (box.Height / 2 + free) / MathF.Abs(up));
        Node.WorldPosition = arrow.WorldPosition - away * new Vector2(right, up);
    }
}
