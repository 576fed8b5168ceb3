using Protocol.Rooms;

namespace Client;

/// <summary>A place on a map that a squad member has marked.</summary>
public sealed class CheckPointArrowMiniMapScript : Component
{
    [Field] Image spriCon = null!;
    [Field] Image sprColorImage = null!;
    [Field] Color mMine = Color.White;
    [Field] Color mOthers = Color.White;

    public void SetTweenColor() => ArrowColor.Glow(spriCon);

    public void SetImage(Sprite? sprite, Actor actor, string sColor)
    {
        spriCon.Sprite = sprite;
        spriCon.Color = CheckPointArrowScript.TintOf(sColor);
        sprColorImage.Color = actor.IsMe() ? mMine : mOthers;
    }
}
