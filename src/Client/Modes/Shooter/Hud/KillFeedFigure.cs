using Protocol.Rooms;

namespace Client;

/// <summary>Shows the face and name of a player in the kill feed. The local player is called YOU, in green.</summary>
static class KillFeedFigure
{
    static readonly Color sMine = Util.GetColor("60FF00");

    public static void ShowName(Label? name, Graphic? frame, Actor? player)
    {
        if (name is null || frame is null) return;
        frame.Color = PlayerPresentation.FrameColorOf(player);
        name.Text = player.IsMe() ? QZ_UI_Screen_Strings.YOU.ToUpperInvariant() : PlayerPresentation.UppercaseNameOf(player);
        name.Color = player.IsMe() ? sMine : Color.White;
    }

    public static void ShowFace(Image? face, Graphic? background, Actor? player)
    {
        if (face is null || background is null) return;
        face.Sprite = HeroFaces.Of(player);
        background.Color = TeamSides.LightColorOf(player);
    }
}
