using Protocol.Rooms;

namespace Client;

/// <summary>Shows a place that a squad member has marked: as an icon at the place, or as an arrow while the place is off the screen.</summary>
public sealed class CheckPointArrowScript : Component
{
    const float kTintShare = 0.25f;

    [Field] Image imgColor = null!;
    [Field] Image PlayerImage = null!;
    [Field] Node mArrow = null!;
    [Field] Image imgArrow = null!;
    [Field] Node mShadows = null!;
    [Field] Node mPointerArrow = null!;
    [Field] Color cMeFill = Color.White;
    [Field] Color cOthrFill = Color.White;

    /// <summary>A pale version of the colour. The icons have colours of their own, which the full colour would hide.</summary>
    public static Color TintOf(string sColor) => Color.Mix(Color.White, Util.GetColorByCode(sColor), kTintShare);

    public void SetImage(Actor actor, Sprite? sprite, string sColor)
    {
        PlayerImage.Sprite = sprite;
        PlayerImage.Color = TintOf(sColor);
        Color fill = actor.IsMe() ? cMeFill : cOthrFill;
        imgColor.Color = fill;
        imgArrow.Color = fill;
        mPointerArrow.Get<Image>()!.Color = fill;
        Node.Punch(scale: new(0.5f, 0.5f), time: 0.5f, swings: 3);
    }

    /// <summary>Lets the arrow change between red and orange without end.</summary>
    public void SetTweenColor() => ArrowColor.Glow(imgArrow);

    public void ShowArrow(float angle)
    {
        mArrow.Active = true;
        mArrow.Angle = angle;
        mPointerArrow.Active = false;
        mShadows.Active = false;
    }

    public void HideArrow()
    {
        mArrow.Active = false;
        mPointerArrow.Active = true;
        mShadows.Active = true;
    }
}
