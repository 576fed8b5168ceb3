namespace QZ_MiniTasks.RussianDoll;

/// <summary>The dolls of one game, and the place that waits for the next of them.</summary>
public sealed class RD_DollManager : Component
{
    public const string EvilIdleAnimation = "evil_idle", OpenAnimation = "doll_new", EvilToGoodAnimation = "settle";
    const float kSmallest = 0.8f, kGrows = 0.1f, kTucksIn = 0.2f, kGoesHome = 0.5f;

    [Field] Node TargetDoll = null!, DollParent = null!;
    [Field] Collider mDropArea = null!;
    [Field] Template DollPrefab = null!;
    [Field] int DollCount = 6;
    [Field] float DefaultDollSize = 0.4f;
    [Field] List<Vector2> DollPosition = [];
    [Field] Sound mFirstDollPlacedClip = null!, mDollTuckInClip = null!, mFinalDollPlacedClip = null!;

    readonly List<RD_DollBehaviour> ActiveDolls = [];
    List<int> mPlaces = [];
    RD_GameManager mGame = null!;

    /// <summary>The size that fits next.</summary>
    int mWanted;

    public void Initialize(RD_GameManager game)
    {
        mGame = game;
        ResetDolls();
        mPlaces = QZ_MiniTasksManager.GenerateSequenceWithoutRepeation(Enumerable.Range(0, DollPosition.Count), DollCount);
        for (var i = 0; i < DollCount; i++)
        {
            var doll = DollPrefab.Make(DollParent).Get<RD_DollBehaviour>()!;
            doll.Node.Position = DollPosition[mPlaces[i]];
            doll.Node.Scale = new Vector2((kSmallest + kGrows * i) * DefaultDollSize);
            doll.InitializeDoll(DollDropped, i + 1);
            ActiveDolls.Add(doll);
        }
        Expect(1);
    }

    void ResetDolls()
    {
        foreach (var doll in ActiveDolls) doll.Node.Destroy();
        ActiveDolls.Clear();
    }

    public void ShowFirstDoll()
    {
        if (mWanted == 1 && !ActiveDolls.Exists(doll => doll.isDragged)) ActiveDolls[0].ShowHighLightAnim();
    }

    public void HideAllBut(RD_DollBehaviour last)
    {
        foreach (var doll in ActiveDolls) doll.Node.Active = doll == last;
    }

    public void PlayFinal() => QZ_SoundManager.Instance.PlayAudioClip(mFinalDollPlacedClip, true);

    void Expect(int size)
    {
        mWanted = size;
        TargetDoll.Active = size <= DollCount;
        if (size <= DollCount) TargetDoll.Scale = ActiveDolls[size - 1].Node.Scale;
    }

    void DollDropped(RD_DollBehaviour doll)
    {
        var isDollInside = mDropArea.Bounds.Overlaps(doll.Node.Get<Collider>()!.Bounds);
        if (doll.Size == mWanted && isDollInside)
        {
            if (doll.Size == 1) QZ_SoundManager.Instance.PlayAudioClip(mFirstDollPlacedClip);
            doll.Submit();
            Expect(mWanted + 1);
            doll.Node.MoveTo(TargetDoll.Position.X, TargetDoll.Position.Y, kTucksIn).OnEnd(() => PutIn(doll));
            return;
        }
        QZ_MiniTasksManager.mInstance!.PlayAudioClipFor(QZCommonSounds.eWrongInputClip);
        var home = DollPosition[mPlaces[doll.Size - 1]];
        var isWrong = doll.Size != mWanted;
        doll.Node.MoveTo(home.X, home.Y, kGoesHome).OnEnd(() =>
        {
            if (isWrong) mGame.ShowInputFeedback(false, doll.Node);
        });
        if (doll.Size == 1) mGame.HintAgain();
    }

    void PutIn(RD_DollBehaviour doll)
    {
        if (doll.Size > 1) QZ_SoundManager.Instance.PlayAudioClip(mDollTuckInClip);
        if (doll.Size == DollCount) mGame.Finish(doll);
        else if (doll.Size > 1) doll.SetDollAnimation(OpenAnimation, false);
    }
}
