namespace Client;

/// <summary>A sign that slides down from the top of the home screen when it has something to show, and up again when it hasn't.</summary>
public sealed class HangingSign : Component
{
    const float kTime = 0.3f, kHiddenOffset = 460;

    float? mLoweredY;
    bool mIsDown;

    public void Show(bool isWanted)
    {
        if (isWanted == mIsDown) return;
        mIsDown = isWanted;
        float down = mLoweredY ??= Rect.Position.Y;
        if (isWanted && !Node.Active) Rect.Position = Rect.Position with { Y = down + kHiddenOffset };
        Node.Active = true;
        Tween.StopAll(Node);
        var slide = Rect.SlideTo(null, isWanted ? down : down + kHiddenOffset, kTime);
        if (isWanted) slide.With(Ease.OutBack);
        else slide.OnEnd(() => Node.Active = false);
    }
}
