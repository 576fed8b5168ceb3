namespace Client;

/// <summary>The six layers of a card's background.</summary>
public sealed class ImageGradientData
{
    public ImageData? MainImage, GradientImage, ShapeImage1, ShapeImage2, ShapeImage3, ShapeImage4;
}
