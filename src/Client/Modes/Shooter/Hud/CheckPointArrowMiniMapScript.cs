using Protocol.Rooms;

namespace Client;

/// <summary>The mark on the minimap or the large map for a place that a squad member has marked.</summary>
public sealed class CheckPointArrowMiniMapScript : Component
{
    [Field] Image spriCon = null!;
    [Field] Image sprColorImage = null!;
    [Field] Color mMine = Color.White;
    [Field] Color mOthers = Color.White;

    /// <summary>Makes the icon glow.</summary>
    public void SetTweenColor() => ArrowColor.Glow(spriCon);

    public void SetImage(Sprite? sprite, Actor actor, string sColor)
    {
        spriCon.Sprite = sprite;
        spriCon.Color = CheckPointArrowScript.TintOf(sColor);
        sprColorImage.Color = actor.IsMe() ? mMine : mOthers;
    }
}
