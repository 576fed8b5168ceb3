namespace Client;

/// <summary>How the skin draws a button in one of its states.</summary>
public sealed class ButtonData
{
    public TextData? text;
    public ImageData? buttonForegroundImg, buttonBackroundImg;
}
