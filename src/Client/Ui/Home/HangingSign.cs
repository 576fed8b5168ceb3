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
        mLoweredY ??= Rect.Position.Y;
        float loweredY = mLoweredY.Value;
        float hiddenY = loweredY + kHiddenOffset;
        if (isWanted && !Node.Active) Rect.Position = Rect.Position with { Y = hiddenY };
        Node.Active = true;
        Tween.StopAll(Node);
        float targetY = isWanted ? loweredY : hiddenY;
        var slide = Rect.SlideTo(x: null, targetY, kTime);
        if (isWanted) slide.With(Ease.OutBack);
        else slide.OnEnd(() => Node.Active = false);
    }
}
