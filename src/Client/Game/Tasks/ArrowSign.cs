namespace Client;

/// <summary>The text of an arrow. It stays upright behind the arrow, and fades out while it would cover a player's face or name.</summary>
public sealed class ArrowSign : Component
{
    /// <summary>Distance from the middle of the arrow to the edge of the text, in units.</summary>
    const float kMinDistance = 0.5f;

    const float kFadeTime = 0.2f;

    [Field] Label mText = null!;

    public string Text
    {
        set => mText.Text = value;
    }

    protected override void OnLateFrame()
    {
        var arrow = Node.Parent!;
        Node.WorldAngle = 0;
        var box = mText.Bounds;
        float gap = kMinDistance * arrow.Scale.X;
        // An arrow that isn't turned points up.
        var (up, right) = MathF.SinCos(float.DegreesToRadians(arrow.WorldAngle + 90));
        // For each unit that the text moves back along the arrow, it gets this far to the side, and this far up or down.
        float sidewaysPerUnit = MathF.Abs(right);
        float verticalPerUnit = MathF.Abs(up);
        float untilBeside = (box.Width / 2 + gap) / sidewaysPerUnit;
        float untilAboveOrBelow = (box.Height / 2 + gap) / verticalPerUnit;
        // The text is clear of the arrow as soon as it is beside, above or below it, so the shorter distance is enough.
        float away = MathF.Min(untilBeside, untilAboveOrBelow);
        Node.WorldPosition = arrow.WorldPosition - away * new Vector2(right, up);
        bool hidesSomebody = GameManager.GetInstance().ClassicPeople().Any(other => other.IsNameVisible && other.IsCoveredBy(mText.Bounds));
        float step = Clock.Delta / kFadeTime;
        mText.Alpha = Math.Clamp(hidesSomebody ? mText.Alpha - step : mText.Alpha + step, 0, 1);
    }
}
