namespace Client;

/// <summary>Gives buttons a colour that no style has, with the usual shading.</summary>
static class DyedButton
{
    const float kHighlight = 0.25f;

    public static void Dye(this Panel face, Color color)
    {
        face.Style = "skin";
        face.Tint(Color.Mix(color, Color.White, kHighlight), color);
    }
}
