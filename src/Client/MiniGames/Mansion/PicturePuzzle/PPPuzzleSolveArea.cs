/*
 * Makes one holder per piece under the grid and keeps them in a list whose index is also the
 * holder's id, so a piece number leads straight to its place.
 */
namespace QZ_MiniTasks.PicturePuzzleTask;

/// <summary>The board of the picture puzzle, with the places for its pieces.</summary>
public sealed class PPPuzzleSolveArea : Component
{
    [Field] Node mPuzzleGrid = null!;
    [Field] Template mPuzzlePieceHolder = null!;

    readonly List<PPPuzzlePieceHolder> mHolders = [];

    public void InstantiatePuzzlePieceHolders(int numberOfPuzzlePiece, Action fitted)
    {
        for (var i = 0; i < numberOfPuzzlePiece; i++)
        {
            var holder = mPuzzlePieceHolder.Make(mPuzzleGrid).Get<PPPuzzlePieceHolder>()!;
            holder.Node.Name = $"holder{i}";
            holder.InitializePuzzlePieceHolder(i, mPuzzleGrid.Rect!.Size, fitted);
            mHolders.Add(holder);
        }
    }

    public void CleanUpSolveArea()
    {
        foreach (var holder in mHolders) holder.Node.Destroy();
        mHolders.Clear();
    }

    public bool IsPuzzlePieceOverSolveArea(Vector2 position) => Rect.Box.Contains(position);

    /// <summary>
    /// The holders must exist, so this works only between InstantiatePuzzlePieceHolders and
    /// CleanUpSolveArea; with four pieces, puzzleId runs from 0 to 3.
    /// </summary>
    public void ShowHighLight(int puzzleId) => mHolders[puzzleId].ShowHighLight();
}
