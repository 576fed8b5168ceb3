namespace QZ_MiniTasks.PicturePuzzleTask;

/// <summary>A puzzle piece: a quarter of the picture.</summary>
public sealed class PPPuzzlePiece : DraggableItem
{
    const float kTiltAngle = 10;

    [Field] Node mDragHighLighter = null!;
    [Field] Image mPuzzleImage = null!;
    [Field] Sound mPuzzlePiecePickedClip = null!;

    PPGamePlayController mGame = null!;
    bool mCanDragPuzzlePiece = true;

    public int PuzzlePieceId { get; private set; }
    public bool IsFittedInPlaced { get; private set; }

    protected override bool CanDrag => !IsFittedInPlaced && mCanDragPuzzlePiece;
    float Tilt => PuzzlePieceId % 2 == 0 ? kTiltAngle : -kTiltAngle;

    public void InitializePuzzlePiece(PPGamePlayController game, int pieceId, Sprite picture)
    {
        mGame = game;
        PuzzlePieceId = pieceId;
        mPuzzleImage.Sprite = picture;
        Node.Angle = Tilt;
    }

    /// <summary>Called when the piece is dropped where it belongs. The board then shows this part of the picture, so the piece is hidden.</summary>
    public void Fit()
    {
        IsFittedInPlaced = true;
        Node.Active = false;
    }

    protected override void PickedUp()
    {
        Sounds.PlayAudioClip(mPuzzlePiecePickedClip);
        Node.SetParent(mGame.GamePlayArea, stay: true);
        mDragHighLighter.Active = true;
        Node.Angle = 0;
    }

    protected override void Released(Pointer p)
    {
        mDragHighLighter.Active = false;
        // The place below has received the drop first, and has called Fit if the piece belongs there.
        if (IsFittedInPlaced) return;
        Host.PlayWrongInputSoundClip();
        mGame.ShowWhereItBelongs(PuzzlePieceId, p.Position);
        mCanDragPuzzlePiece = false;
        Node.Angle = Tilt;
        GoBack().OnEnd(ShakeThenAllowDrag);
    }

    void ShakeThenAllowDrag() => mGame.ShowInputFeedback(isPositive: false, Node, () => mCanDragPuzzlePiece = true);
}
