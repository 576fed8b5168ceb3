namespace QZ_MiniTasks.PicturePuzzleTask;

/// <summary>Mini-game in which the player puts a picture together from its four quarters.</summary>
public sealed class PPGamePlayController : QZMiniTaskBaseDetails
{
    const int kNumberOfPuzzlePiece = 4;

    [Field] PPPuzzleSolveArea mPPPuzzleSolveArea = null!;
    [Field] Node mGamePlayArea = null!;
    [Field] List<PuzzleImage> PuzzleImages = [];
    /// <summary>The whole picture. Boards cover each quarter until its piece is in place.</summary>
    [Field] Image mPuzzlePieceDimension = null!;
    [Field] Template mPuzzlePiece = null!;
    [Field] List<Node> mPuzzlePieceSpawnPoints = [];

    readonly List<Node> mSpawnedPuzzlePieces = [];
    int mNumberOfPiecesFittedInPlace;

    protected override void OnEnabled()
    {
        mNumberOfPiecesFittedInPlace = 0;
        mPPPuzzleSolveArea.InstantiatePuzzlePieceHolders(kNumberOfPuzzlePiece, CheckForPuzzleCompletion);
        var picture = PuzzleImages[App.Random.Next(PuzzleImages.Count)];
        mPuzzlePieceDimension.Sprite = picture.MainImage;
        var order = GenerateRandomPuzzlePiece();
        for (var i = 0; i < kNumberOfPuzzlePiece; i++)
        {
            var piece = mPuzzlePiece.Make(mPuzzlePieceSpawnPoints[i]);
            piece.Name = $"random_{i}";
            piece.Get<PPPuzzlePiece>()!.InitializePuzzlePiece(this, order[i], picture.MainImagePieces[order[i]]);
            mSpawnedPuzzlePieces.Add(piece);
        }
    }

    protected override void OnDisabled() => ResetOrRestartGame();

    /// <summary>Returns the numbers of all pieces in random order.</summary>
    static List<int> GenerateRandomPuzzlePiece() =>
        QZ_MiniTasksManager.GenerateSequenceWithoutRepeation(Enumerable.Range(0, kNumberOfPuzzlePiece), kNumberOfPuzzlePiece);

    /// <summary>Clears the puzzle when the mini-game closes. The next start makes a new one.</summary>
    void ResetOrRestartGame()
    {
        foreach (var piece in mSpawnedPuzzlePieces) piece.Destroy();
        mSpawnedPuzzlePieces.Clear();
        mPPPuzzleSolveArea.CleanUpSolveArea();
    }

    public Node GamePlayArea => mGamePlayArea;

    /// <summary>Highlights the place where the piece belongs, if the finger is over the board.</summary>
    public void ShowWhereItBelongs(int pieceId, Vector2 finger)
    {
        if (mPPPuzzleSolveArea.IsPuzzlePieceOverSolveArea(finger)) mPPPuzzleSolveArea.ShowHighLight(pieceId);
    }

    /// <summary>Called once for each piece that is put in its place. Counts them, and ends the mini-game after the last one.</summary>
    void CheckForPuzzleCompletion()
    {
        mNumberOfPiecesFittedInPlace++;
        if (mNumberOfPiecesFittedInPlace == kNumberOfPuzzlePiece) Host.EndMiniTask(delay: 0.5f);
    }
}
