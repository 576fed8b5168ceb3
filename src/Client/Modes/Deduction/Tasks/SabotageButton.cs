using System.Globalization;

namespace Client;

/// <summary>A button on the devils' map that starts a sabotage or the maze, with the time until it can be used again.</summary>
public sealed class SabotageButton : Component
{
    const float kTurnSpeed = 20;

    [Field] Button mButton = null!;
    [Field] Image mRing = null!, mSign = null!, mWait = null!;
    [Field] Label mSeconds = null!, mName = null!;

    int mShownSeconds;

    public void SetUp(Sprite sign, string name, Vector2 place, Action tapped)
    {
        mName.Text = name;
        mSign.Sprite = sign;
        Rect.Position = place;
        mButton.Tapped += tapped;
    }

    /// <summary>Shows how long the button can't be used.</summary>
    /// <param name="share">Part of the waiting time that is left, from 0 to 1. The button is enabled at 0.</param>
    /// <param name="seconds">Seconds left; 0 to show no number.</param>
    public void SetWait(float share, float seconds)
    {
        mWait.Fill = share;
        mRing.Node.Active = mButton.Interactable = share <= 0;
        int left = (int)MathF.Ceiling(seconds);
        if (left == mShownSeconds) return;
        mShownSeconds = left;
        mSeconds.Text = left > 0 ? left.ToString(CultureInfo.InvariantCulture) : "";
    }

    protected override void OnFrame() => mRing.Node.Angle += kTurnSpeed * Clock.Delta;
}
