/*
 * Runs the rounds of placing dolls: Initialize makes them at random places, and Expect sets the
 * size that is due, beginning with 1. Each release arrives in DollDropped, which either accepts
 * the doll and slides it to the target or sends it home. PutIn runs after the slide and hands the
 * last doll to the game's Finish. ActiveDolls and mPlaces are both ordered by size, so the doll of
 * size s has index s - 1.
 */
namespace QZ_MiniTasks.RussianDoll;

/// <summary>Creates the dolls, shows where the next one has to go, and checks where the player drops them.</summary>
public sealed class RD_DollManager : Component
{
    public const string EvilIdleAnimation = "evil_idle", OpenAnimation = "doll_new", EvilToGoodAnimation = "settle";
    const float kMinScale = 0.8f, kScaleStep = 0.1f, kTuckInTime = 0.2f, kReturnTime = 0.5f;

    [Field] Node TargetDoll = null!, DollParent = null!;
    [Field] Collider mDropArea = null!;
    [Field] Template DollPrefab = null!;
    [Field] int DollCount = 6;
    [Field] float DefaultDollSize = 0.4f;
    [Field] List<Vector2> DollPosition = [];
    [Field] Sound mFirstDollPlacedClip = null!, mDollTuckInClip = null!, mFinalDollPlacedClip = null!;

    readonly List<RD_DollBehaviour> ActiveDolls = [];

    /// <summary>Index in <see cref="DollPosition"/> at which each doll starts, from the smallest doll to the largest.</summary>
    List<int> mPlaces = [];
    RD_GameManager mGame = null!;

    /// <summary>Size of the doll that has to be placed next.</summary>
    int mNextSize;

    public void Initialize(RD_GameManager game)
    {
        mGame = game;
        ResetDolls();
        // DollPosition needs at least DollCount entries for each doll to get a place of its own.
        mPlaces = QZ_MiniTasksManager.GenerateSequenceWithoutRepeation(Enumerable.Range(0, DollPosition.Count), DollCount);
        for (var i = 0; i < DollCount; i++)
        {
            var doll = DollPrefab.Make(DollParent).Get<RD_DollBehaviour>()!;
            doll.Node.Position = DollPosition[mPlaces[i]];
            // With the default size of 0.4, the first doll gets a scale of 0.8 * 0.4 = 0.32 and
            // the sixth 1.3 * 0.4 = 0.52.
            doll.Node.Scale = new Vector2((kMinScale + kScaleStep * i) * DefaultDollSize);
            doll.InitializeDoll(DollDropped, size: i + 1);
            ActiveDolls.Add(doll);
        }
        Expect(size: 1);
    }

    void ResetDolls()
    {
        foreach (var doll in ActiveDolls) doll.Node.Destroy();
        ActiveDolls.Clear();
    }

    public void HighlightFirstDoll()
    {
        // This runs after a delay, by which time the first doll may be placed or a doll may be in
        // the player's hand; then no hint is shown.
        if (mNextSize == 1 && !ActiveDolls.Exists(doll => doll.isDragged)) ActiveDolls[0].ShowHighLightAnim();
    }

    public void HideAllBut(RD_DollBehaviour last)
    {
        foreach (var doll in ActiveDolls) doll.Node.Active = doll == last;
    }

    public void PlayFinal() => QZ_SoundManager.Instance.PlayAudioClip(mFinalDollPlacedClip, shouldUseSecondAudioSource: true);

    void Expect(int size)
    {
        mNextSize = size;
        // After the last doll, size is DollCount + 1: the target is hidden, and the check below
        // keeps the index within ActiveDolls.
        TargetDoll.Active = size <= DollCount;
        if (size <= DollCount) TargetDoll.Scale = ActiveDolls[size - 1].Node.Scale;
    }

    void DollDropped(RD_DollBehaviour doll)
    {
        var isDollInside = mDropArea.Bounds.Overlaps(doll.Node.Get<Collider>()!.Bounds);
        var isNextDoll = doll.Size == mNextSize;
        if (isNextDoll && isDollInside)
        {
            if (doll.Size == 1) QZ_SoundManager.Instance.PlayAudioClip(mFirstDollPlacedClip);
            doll.Submit();
            // The next size is due before the slide ends, so the player needn't wait for the
            // animation to drop the next doll.
            Expect(mNextSize + 1);
            doll.Node.MoveTo(TargetDoll.Position.X, TargetDoll.Position.Y, kTuckInTime).OnEnd(() => PutIn(doll));
            return;
        }
        QZ_MiniTasksManager.mInstance!.PlayAudioClipFor(QZCommonSounds.eWrongInputClip);
        var home = DollPosition[mPlaces[doll.Size - 1]];
        doll.Node.MoveTo(home.X, home.Y, kReturnTime).OnEnd(() =>
        {
            // The right doll dropped beside the target only goes home; the negative feedback is
            // for a doll whose turn it isn't.
            if (!isNextDoll) mGame.ShowInputFeedback(isPositive: false, doll.Node);
        });
        if (doll.Size == 1) mGame.HintAgain();
    }

    void PutIn(RD_DollBehaviour doll)
    {
        if (doll.Size > 1) QZ_SoundManager.Instance.PlayAudioClip(mDollTuckInClip);
        // A larger doll opens, and closes around the smaller ones. Finish plays this animation for the last doll.
        if (doll.Size == DollCount) mGame.Finish(doll);
        else if (doll.Size > 1) doll.SetDollAnimation(OpenAnimation, loop: false);
    }
}
