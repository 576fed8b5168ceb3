namespace Client;

/// <summary>Look of a button in one of its states.</summary>
public sealed class ButtonData
{
    public TextData? text;
    public ImageData? buttonForegroundImg, buttonBackroundImg;
}
