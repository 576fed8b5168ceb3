namespace JB_MiniTasks.DefuseBomb;

/// <summary>The sign below a wire, and the hand that shows how to cut it.</summary>
public sealed class DBWireIcon : Component
{
    const float kCuts = 0.5f, kFades = 0.1f;

    [Field] Image mIcon = null!, mHandIcon = null!;
    [Field] Node mStartPos = null!, mEndPos = null!;

    public void InitializeWireIcon(Sprite icon, Color iconColor)
    {
        mIcon.Sprite = icon;
        mIcon.Color = iconColor;
        HideTutorial();
    }

    public void ShowTutorial()
    {
        HideTutorial();
        mHandIcon.Node.Position = mStartPos.Position;
        mHandIcon.Alpha = 1;
        Tween.Row(mHandIcon.Node.MoveTo(mEndPos.Position.X, mEndPos.Position.Y, kCuts), mHandIcon.FadeTo(0, kFades));
    }

    public void HideTutorial()
    {
        Tween.StopAll(mHandIcon.Node);
        mHandIcon.Alpha = 0;
    }
}
