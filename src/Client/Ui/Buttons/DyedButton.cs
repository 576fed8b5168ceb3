namespace Client;

/// <summary>Buttons in a colour that no style has, with the light and the lip of all others.</summary>
static class DyedButton
{
    const float kLighter = 0.25f;

    public static void Dye(this Panel face, Color color)
    {
        face.Style = "skin";
        face.Tint(Color.Mix(color, Color.White, kLighter), color);
    }
}
