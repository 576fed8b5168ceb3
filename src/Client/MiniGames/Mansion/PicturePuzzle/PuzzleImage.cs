namespace QZ_MiniTasks.PicturePuzzleTask;

/// <summary>A picture and its quarters: upper left, upper right, lower left, lower right.</summary>
public sealed class PuzzleImage
{
    public Sprite MainImage = null!;
    public List<Sprite> MainImagePieces = [];
}
