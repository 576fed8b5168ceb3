namespace Client;

/// <summary>A tab of the inbox, drawn as a letter box. Moves out and changes colour while it is selected.</summary>
public sealed class LetterBox : Component
{
    const float kSelectedOffset = 44, kSlideTime = 0.2f;

    [Field] Graphic mBody = null!;
    [Field] Color mChosen = Util.GetColor("3FB4FF"), mUsual = Util.GetColor("7C5DEB");
    [Field] float mPlace = 40;

    public void Choose() => SetLook(mChosen, mPlace + kSelectedOffset);
    public void Leave() => SetLook(mUsual, mPlace);

    void SetLook(Color color, float x)
    {
        mBody.Color = color;
        Rect.SlideTo(x, y: null, kSlideTime);
    }
}
