using Protocol.Rooms;

namespace Client;

/// <summary>Shows the face and name of a player in the kill feed. The local player is called YOU, in green.</summary>
static class KillFeedFigure
{
    static readonly Color sMine = Util.GetColor("60FF00");

    public static void Name(Label? name, Graphic? itsMe, Actor? player)
    {
        if (name is null || itsMe is null) return;
        itsMe.Color = PlayerPresentation.FrameColorOf(player);
        name.Text = player.IsMe() ? QZ_UI_Screen_Strings.YOU.ToUpperInvariant() : PlayerPresentation.UppercaseNameOf(player);
        name.Color = player.IsMe() ? sMine : Color.White;
    }

    public static void Face(Image? face, Graphic? back, Actor? player)
    {
        if (face is null || back is null) return;
        face.Sprite = HeroFaces.Of(player);
        back.Color = TeamSides.LightColorOf(player);
    }
}
