namespace Client;

/// <summary>A tab of the inbox, drawn as a letter box. Moves out and changes colour while it is selected.</summary>
public sealed class LetterBox : Component
{
    const float kSelectedOffset = 44, kSlideTime = 0.2f;

    [Field] Graphic mBody = null!;
    [Field] Color mChosen = Util.GetColor("3FB4FF"), mUsual = Util.GetColor("7C5DEB");
    [Field] float mPlace = 40;

    public void Choose() => Turn(mChosen, mPlace + kSelectedOffset);
    public void Leave() => Turn(mUsual, mPlace);

    void Turn(Color color, float place)
    {
        mBody.Color = color;
        Rect.SlideTo(x: place, y: null, kSlideTime);
    }
}
