namespace QZ_MiniTasks.Gramophone;

/// <summary>A crank: nine turns fill the bar, and letting go loses them all.</summary>
public sealed class GPHandle : Component
{
    const float kFull = 3600, kHeadStart = 0.07f, kNearlyFull = 0.9995f, kBack = 0.5f;
    const float kHintAfter = 4, kHintSpeed = 4.1887903f, kPulse = 1, kPulseTo = 0.6f, kTick = 0.2f, kToldAfter = 0.5f, kToldFor = 3;

    [Field] GPGameManager mGame = null!;
    [Field] Node mHandleTransform = null!, mHandleRotatedTransform = null!, TutorialHand = null!;
    [Field] Image mHandleRotatedImage = null!, mMusicalNoteSlider = null!, mGramophoneImage = null!;
    [Field] Sprite mNormalGramo = null!, mHighlightedGramo = null!;
    [Field] Image? CompletedTick;
    [Field] HintBanner HintBGImage = null!;
    [Field, Term] string mRule = "";
    [Field] float m_rotationSensitivity = 20, radius = 75;
    [Field] Sound m_musicStart = null!, m_musicLoop = null!, m_musicStop = null!;

    /// <summary>A spoon stirs to the left as well.</summary>
    [Field] bool mGoesBothWays;

    Winding mWinding;
    Routine? mHint, mMusic;
    float handleAngle, angle, mWay = 1;
    bool m_gameEnded, m_canHandleRotate, enableTutorial;

    static QZ_SoundManager Sounds => QZ_SoundManager.Instance;

    protected override void OnEnabled()
    {
        m_gameEnded = m_canHandleRotate = false;
        Show(0);
        mHandleRotatedTransform.Angle = 0;
        mGramophoneImage.Sprite = mNormalGramo;
        if (CompletedTick is not null) CompletedTick.Alpha = 0;
        mHint = this.After(kHintAfter, ShowTutorial);
        TellRule(kToldAfter);
    }

    protected override void OnDisabled()
    {
        CancelTutorial();
        Sounds.StopAudioClip(QZ_AudioSourceFor.eAudioSource_2);
    }

    protected override void OnFrame()
    {
        if (!enableTutorial) return;
        angle += kHintSpeed * Clock.Delta;
        TutorialHand.WorldPosition = Node.WorldPosition + radius * new Vector2(-MathF.Cos(angle), MathF.Sin(angle));
    }

    protected override void OnPointerDown(Pointer p)
    {
        mWinding.Begin(Node.WorldPosition, p.Position);
        mGramophoneImage.Sprite = mHighlightedGramo;
    }

    protected override void OnPointerUp(Pointer p) => mGramophoneImage.Sprite = mNormalGramo;

    protected override void OnDragStart(Pointer p)
    {
        if (m_gameEnded) return;
        m_canHandleRotate = true;
        Tween.StopAll(Node);
        Tween.StopAll(mHandleRotatedTransform);
        StartMusic();
    }

    protected override void OnDrag(Pointer p)
    {
        if (!m_canHandleRotate) return;
        var arm = p.Position - Node.WorldPosition;
        mHandleRotatedTransform.Angle = float.RadiansToDegrees(MathF.Atan2(arm.Y, arm.X)) - 180;
        float turned = mWinding.Turn(Node.WorldPosition, p.Position, m_rotationSensitivity);
        if (mGoesBothWays && handleAngle <= 0) mWay = turned < 0 ? -1 : 1;
        Show(Math.Clamp(handleAngle + mWay * turned, 0, kFull));
        // who winds it the wrong way is still shown the right one
        if (handleAngle > 0) CancelTutorial();
        if (mMusicalNoteSlider.Fill < kNearlyFull) return;
        m_gameEnded = true;
        m_canHandleRotate = false;
        Stop(mMusic);
        Sounds.StopAudioClip(QZ_AudioSourceFor.eAudioSource_2);
        CompletedTick?.FadeTo(1, kTick);
        mGame.Complete();
    }

    protected override void OnDragEnd(Pointer p)
    {
        if (!m_canHandleRotate) return;
        TellRule(0);
        ResetHandle();
        StopMusic();
    }

    void TellRule(float after) => HintBGImage.Show(mRule, Color.White, after, kToldFor);

    void ResetHandle()
    {
        m_canHandleRotate = false;
        mHandleRotatedTransform.TurnTo(0, kBack);
        Tween.Value(this, handleAngle, 0, kBack, Show);
    }

    void StartMusic()
    {
        Sounds.PlayAudioClip(m_musicStart, true);
        mMusic = this.After(m_musicStart.Length, LoopMusic);
    }

    void LoopMusic() => Sounds.PlayAudioClip(m_musicLoop, true, true);

    void StopMusic()
    {
        Stop(mMusic);
        Sounds.PlayAudioClip(m_musicStop, true);
    }

    void Show(float wound)
    {
        handleAngle = wound;
        mHandleTransform.Angle = -mWay * wound;
        mMusicalNoteSlider.Fill = wound > 0 ? wound / kFull + kHeadStart : 0;
    }

    void ShowTutorial()
    {
        enableTutorial = true;
        TutorialHand.Active = true;
        mHandleRotatedImage.FadeTo(kPulseTo, kPulse).Loop(-1, LoopKind.Back);
    }

    void CancelTutorial()
    {
        Stop(mHint);
        enableTutorial = false;
        TutorialHand.Active = false;
        Tween.StopAll(mHandleRotatedImage.Node);
        mHandleRotatedImage.Alpha = 1;
    }
}
