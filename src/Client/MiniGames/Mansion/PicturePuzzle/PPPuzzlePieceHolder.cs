namespace QZ_MiniTasks.PicturePuzzleTask;

/// <summary>The place for one piece, covered by boards until the piece is there.</summary>
public sealed class PPPuzzlePieceHolder : Component
{
    const float kBlinkTime = 1.5f;

    [Field] Image mHighLighter = null!;
    [Field] Node mWoodenMask = null!;
    [Field] Sound mPuzzlePiecePlacedClip = null!;

    int mPuzzlePieceHolderId = -1;
    Action? mFitted;

    public void InitializePuzzlePieceHolder(int positionId, Vector2 pictureSize, Action fitted)
    {
        mPuzzlePieceHolderId = positionId;
        mFitted = fitted;
        // The four places together show one image of boards. Each moves it to the opposite side, so that its own quarter is visible.
        float right = positionId % 2 == 0 ? 1 : -1;
        float up = positionId < 2 ? -1 : 1;
        mWoodenMask.Position = pictureSize / 4 * new Vector2(right, up);
    }

    public void ShowHighLight()
    {
        HideHighLight();
        mHighLighter.Node.Active = true;
        mHighLighter.FadeTo(1, kBlinkTime).Loop(times: 2, LoopKind.Back);
    }

    protected override void OnDrop(Pointer p)
    {
        HideHighLight();
        if (p.Dragged?.Get<PPPuzzlePiece>() is not { isDragged: true } piece || piece.PuzzlePieceId != mPuzzlePieceHolderId) return;
        QZ_SoundManager.Instance.PlayAudioClip(mPuzzlePiecePlacedClip);
        piece.Fit();
        mWoodenMask.Active = false;
        mFitted?.Invoke();
    }

    void HideHighLight()
    {
        Tween.StopAll(mHighLighter.Node);
        mHighLighter.Alpha = 0;
        mHighLighter.Node.Active = false;
    }
}
