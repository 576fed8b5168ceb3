namespace Client;

/// <summary>Hangs from the flies of the home screen: let down when there is something to tell, else pulled up.</summary>
public sealed class HangingSign : Component
{
    const float kTime = 0.3f, kHeight = 460;

    float? mPlace;
    bool mIsDown;

    public void Show(bool isWanted)
    {
        if (isWanted == mIsDown) return;
        mIsDown = isWanted;
        float down = mPlace ??= Rect.Position.Y;
        if (isWanted && !Node.Active) Rect.Position = Rect.Position with { Y = down + kHeight };
        Node.Active = true;
        Tween.StopAll(Node);
        var way = Rect.SlideTo(null, isWanted ? down : down + kHeight, kTime);
        if (isWanted) way.With(Ease.OutBack);
        else way.OnEnd(() => Node.Active = false);
    }
}
