namespace Client;

/// <summary>How the skin draws a picture or a surface.</summary>
public sealed class ImageData : ElementLook
{
    public Sprite? sourceImage;
    public ImageType? type;
    /// <summary>The name of a shader.</summary>
    public string? material;
}
