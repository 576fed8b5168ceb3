namespace Client;

/// <summary>Looks of the layers that make up the background of a card.</summary>
public sealed class ImageGradientData
{
    public ImageData? MainImage, GradientImage, ShapeImage1, ShapeImage2, ShapeImage3, ShapeImage4;
}
