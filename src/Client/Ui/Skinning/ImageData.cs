namespace Client;

/// <summary>Look of an image or panel in a skin.</summary>
public sealed class ImageData : ElementLook
{
    public Sprite? sourceImage;
    public ImageType? type;
    /// <summary>Name of the shader.</summary>
    public string? material;
}
