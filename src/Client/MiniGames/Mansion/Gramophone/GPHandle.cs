namespace QZ_MiniTasks.Gramophone;

/// <summary>A crank or spoon that the player turns. Some nine turns fill the bar; letting go empties it again.</summary>
public sealed class GPHandle : Component
{
    const float kFullBarAngle = 3600, kMinFill = 0.07f, kWinFill = 0.9995f, kResetTime = 0.5f;
    /// <summary>Radians that the hand of the hint turns in a second.</summary>
    const float kHintAngularSpeed = 240 * MathF.PI / 180;
    const float kHintDelay = 4, kPulseTime = 1, kPulseAlpha = 0.6f, kTickFadeTime = 0.2f, kRuleDelay = 0.5f, kRuleTime = 3;

    [Field] GPGameManager mGame = null!;

    /// <summary>The arm of the crank, or the swirl around the spoon. Turns forwards as the bar fills, and back as it empties.</summary>
    [Field] Node mHandleTransform = null!;

    /// <summary>The grip of the crank, or the spoon. Follows the pointer.</summary>
    [Field] Node mHandleRotatedTransform = null!;
    [Field] Node TutorialHand = null!;
    [Field] Image mHandleRotatedImage = null!, mMusicalNoteSlider = null!, mGramophoneImage = null!;
    [Field] Sprite mNormalGramo = null!, mHighlightedGramo = null!;
    [Field] Image? CompletedTick;
    [Field] HintBanner HintBGImage = null!;
    [Field, Term] string mRule = "";
    [Field] float m_rotationSensitivity = 20, radius = 75;
    [Field] Sound m_musicStart = null!, m_musicLoop = null!, m_musicStop = null!;

    /// <summary>True if both directions count, as for a spoon.</summary>
    [Field] bool mGoesBothWays;

    Winding mWinding;
    Routine? mHint, mMusic;

    /// <summary>Degrees that the player has turned the crank or spoon so far.</summary>
    float handleAngle;

    /// <summary>Angle of the hand that shows the hint, in radians, clockwise from the left.</summary>
    float angle;

    /// <summary>Direction of turning that fills the bar: 1 for clockwise, -1 for counter-clockwise.</summary>
    float mDirection = 1;
    bool m_gameEnded, m_canHandleRotate, enableTutorial;

    static QZ_SoundManager Sounds => QZ_SoundManager.Instance;

    protected override void OnEnabled()
    {
        m_gameEnded = m_canHandleRotate = false;
        SetHandleAngle(0);
        mHandleRotatedTransform.Angle = 0;
        mGramophoneImage.Sprite = mNormalGramo;
        if (CompletedTick is not null) CompletedTick.Alpha = 0;
        mHint = this.After(kHintDelay, ShowTutorial);
        ShowRule(kRuleDelay);
    }

    protected override void OnDisabled()
    {
        CancelTutorial();
        Sounds.StopAudioClip(QZ_AudioSourceFor.eAudioSource_2);
    }

    protected override void OnFrame()
    {
        if (!enableTutorial) return;
        angle += kHintAngularSpeed * Clock.Delta;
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
        // The bar and the handle may still be going back to the start.
        Tween.StopAll(Node);
        Tween.StopAll(mHandleRotatedTransform);
        StartMusic();
    }

    protected override void OnDrag(Pointer p)
    {
        if (!m_canHandleRotate) return;
        var offset = p.Position - Node.WorldPosition;
        // At an angle of 0 the grip lies to the left of the centre.
        mHandleRotatedTransform.Angle = float.RadiansToDegrees(MathF.Atan2(offset.Y, offset.X)) - 180;
        float turned = mWinding.Turn(Node.WorldPosition, p.Position, deadZone: m_rotationSensitivity);
        // As long as the bar is empty, the direction in which the player turns becomes the one that fills it.
        if (mGoesBothWays && handleAngle <= 0) mDirection = turned < 0 ? -1 : 1;
        SetHandleAngle(Math.Clamp(handleAngle + mDirection * turned, 0, kFullBarAngle));
        // Players who turn the wrong way still need the hint.
        if (handleAngle > 0) CancelTutorial();
        bool isBarFull = mMusicalNoteSlider.Fill >= kWinFill;
        if (!isBarFull) return;
        m_gameEnded = true;
        m_canHandleRotate = false;
        Stop(mMusic);
        Sounds.StopAudioClip(QZ_AudioSourceFor.eAudioSource_2);
        CompletedTick?.FadeTo(1, kTickFadeTime);
        mGame.Complete();
    }

    protected override void OnDragEnd(Pointer p)
    {
        if (!m_canHandleRotate) return;
        ShowRule(after: 0);
        ResetHandle();
        StopMusic();
    }

    void ShowRule(float after) => HintBGImage.Show(mRule, Color.White, after, kRuleTime);

    void ResetHandle()
    {
        m_canHandleRotate = false;
        mHandleRotatedTransform.TurnTo(0, kResetTime);
        Tween.Value(this, handleAngle, 0, kResetTime, SetHandleAngle);
    }

    void StartMusic()
    {
        Sounds.PlayAudioClip(m_musicStart, shouldUseSecondAudioSource: true);
        mMusic = this.After(m_musicStart.Length, LoopMusic);
    }

    void LoopMusic() => Sounds.PlayAudioClip(m_musicLoop, shouldUseSecondAudioSource: true, shouldLoop: true);

    void StopMusic()
    {
        Stop(mMusic);
        Sounds.PlayAudioClip(m_musicStop, shouldUseSecondAudioSource: true);
    }

    /// <summary>Sets how far the player has turned the crank or spoon, in degrees, and moves the arm and the bar to match.</summary>
    void SetHandleAngle(float turnedAngle)
    {
        handleAngle = turnedAngle;
        mHandleTransform.Angle = -mDirection * turnedAngle;
        // The bar begins with a minimum, so it is full before the whole angle is reached.
        mMusicalNoteSlider.Fill = turnedAngle > 0 ? turnedAngle / kFullBarAngle + kMinFill : 0;
    }

    void ShowTutorial()
    {
        enableTutorial = true;
        TutorialHand.Active = true;
        mHandleRotatedImage.FadeTo(kPulseAlpha, kPulseTime).Loop(times: -1, LoopKind.Back);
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
