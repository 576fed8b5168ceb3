namespace QZ_MiniTasks;

/// <summary>Mini-game in which the player taps the plates of a pentagram as they light up, to get rid of a monster. Fixes half of a sabotage.</summary>
public sealed class MSGamePlayController : QZMiniTaskBaseDetails
{
    const int kNumberOfCirclesToBeTapped = 5;
    const float kStartDelay = 0.5f, kFadeInTime = 1, kNextDelay = 0.2f, kFadeOutDelay = 0.5f, kFadeOutTime = 0.5f;

    /// <summary>The two pentagrams, in the order of <see cref="QZ_MiniTaskLocationId"/>.</summary>
    [Field] List<Node> mGameUIVariants = [];
    [Field] List<MSPentagramDetail> mPentagramDetails = [];
    [Field] Image mSkullImage = null!;

    /// <summary>Sprites of the skull: before all plates are tapped, and after.</summary>
    [Field] List<Sprite> mSkullImages = [];
    [Field] Color mHighLightColor, mCorrectInputColor, mWrongInputColor;
    [Field] Sound mPentagramSpawnClip = null!, mCorrectInputClip = null!;

    List<int> mTapSequence = [];
    int mNumberOfPlayerTaps, mCurrentSelectedVariant, CurrentActiveCircleId;

    MSPentagramDetail Shown => mPentagramDetails[mCurrentSelectedVariant];

    protected override void OnEnabled()
    {
        mSkullImage.Sprite = mSkullImages[0];
        Host.OnMiniTaskStarted += OnTaskStarted;
    }

    protected override void OnDisabled()
    {
        if (QZ_MiniTasksManager.mInstance is { } host) host.OnMiniTaskStarted -= OnTaskStarted;
        for (var i = 0; i < mGameUIVariants.Count; i++)
        {
            mGameUIVariants[i].Active = false;
            HideCircles(mPentagramDetails[i]);
        }
    }

    public void OnTaskStarted(string? locationId)
    {
        mNumberOfPlayerTaps = 0;
        var location = Enum.TryParse(locationId, out QZ_MiniTaskLocationId given) ? given : QZ_MiniTaskLocationId.Loc_1;
        mCurrentSelectedVariant = (int)location;
        mGameUIVariants[mCurrentSelectedVariant].Active = true;
        mTapSequence = QZ_MiniTasksManager.GenerateSequenceWithoutRepeation(Enumerable.Range(0, kNumberOfCirclesToBeTapped), kNumberOfCirclesToBeTapped);
        this.After(kStartDelay, ShowPentagram);
    }

    /// <summary>Called when the player taps a plate. Plates that were already tapped correctly don't call this again.</summary>
    public void OnCircleTapped(MSIndividualCircle circle)
    {
        if (circle.Id != CurrentActiveCircleId)
        {
            Host.PlayAudioClipFor(QZCommonSounds.eWrongInputClip);
            circle.SetWrongInputColor(mWrongInputColor);
            return;
        }
        QZ_SoundManager.Instance.PlayAudioClip(mCorrectInputClip);
        circle.SetCorrectColor(mCorrectInputColor);
        ShowNextTappableCircle();
    }

    /// <summary>Counts a right tap. Then lights up the next plate or, after the last one, ends the mini-game.</summary>
    void ShowNextTappableCircle()
    {
        mNumberOfPlayerTaps++;
        if (mNumberOfPlayerTaps < kNumberOfCirclesToBeTapped) this.After(kNextDelay, StartTheTask);
        else HidePentagram();
    }

    static void HideCircles(MSPentagramDetail pentagram)
    {
        Tween.StopAll(pentagram.mCanvasGroup.Node);
        pentagram.mCanvasGroup.Alpha = 0;
        pentagram.mBloodDripAnim.Active = false;
        foreach (var circle in pentagram.mTappableCircles) circle.Node.Active = false;
    }

    void ShowPentagram()
    {
        QZ_SoundManager.Instance.PlayAudioClip(mPentagramSpawnClip);
        Shown.mCanvasGroup.FadeTo(1, kFadeInTime).OnEnd(() =>
        {
            foreach (var circle in Shown.mTappableCircles) circle.Node.Active = true;
            Shown.mBloodDripAnim.Active = true;
            StartTheTask();
        });
    }

    /// <summary>Lights up the plate that has to be tapped next.</summary>
    void StartTheTask()
    {
        CurrentActiveCircleId = mTapSequence[mNumberOfPlayerTaps];
        Shown.mTappableCircles.Find(circle => circle.Id == CurrentActiveCircleId)!.ShowHighLightAnim(mHighLightColor);
    }

    void HidePentagram()
    {
        Shown.mCanvasGroup.FadeTo(0, kFadeOutTime).After(kFadeOutDelay).OnStart(() =>
        {
            Shown.mBloodDripAnim.Active = false;
            mSkullImage.Sprite = mSkullImages[1];
        });
        Host.EndMiniTask(delay: kFadeOutDelay + kFadeOutTime);
    }
}
