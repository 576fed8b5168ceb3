using Protocol.Rooms;

namespace Client;

/// <summary>Face and name of somebody in the kill feed; I am green and called YOU.</summary>
public sealed class KillFeedFigure : Component
{
    static readonly Color sMine = Util.GetColor("60FF00");

    [Field] Label mName = null!;
    [Field] Image mFace = null!;
    [Field] Panel mAvatarBg = null!;
    [Field] Node mItsMe = null!;

    public void Show(Actor? player)
    {
        mItsMe.Active = player.IsMe();
        (mName.Text, mName.Color) = player.IsMe() ? (QZ_UI_Screen_Strings.YOU.ToUpperInvariant(), sMine) : (HeroCast.CapitalsOf(player), Color.White);
        mFace.Sprite = HeroFaces.Of(player);
        mAvatarBg.Color = TeamSides.LightColorOf(player);
    }
}
