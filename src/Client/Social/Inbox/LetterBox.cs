namespace Client;

/// <summary>A tab of the post room. The chosen one stands out; a raised flag says that something is in another.</summary>
public sealed class LetterBox : Component
{
    const float kOut = 44, kTime = 0.2f;

    [Field] Graphic mBody = null!;
    [Field] Color mChosen = Util.GetColor("3FB4FF"), mUsual = Util.GetColor("7C5DEB");
    [Field] float mPlace = 40;

    public void Choose() => Turn(mChosen, mPlace + kOut);
    public void Leave() => Turn(mUsual, mPlace);

    void Turn(Color color, float place)
    {
        mBody.Color = color;
        Rect.SlideTo(place, null, kTime);
    }
}
