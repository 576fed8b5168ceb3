/*
 * Runs a scan that goes on only while the pointer stays down. A press starts the culprit's record,
 * the portrait's fade and the sound, and OnFrame then counts mScanDuration down until it completes
 * the mini-game. An early release throws all progress away through ResetUI. The two flags decide
 * which handlers act: once the scan is complete, presses and releases do nothing until the
 * component is enabled again.
 */
using QZ_MiniTasks;

namespace JB_MiniTasks.FingerPrint;

/// <summary>The plate of the scanner, on which the player holds a finger.</summary>
public sealed class FPScanner : Component
{
    const float kRequiredScanTime = 5;
    const string mGreenColorHexa = "#06FF00";
    static readonly Color mGreenColor = Color.Parse(mGreenColorHexa)!.Value;

    [Field] FPGameManager mFPGameManager = null!;
    [Field] Skeleton mFingerPrintScannerSpine = null!;
    [Field] Image mScannerOverlay = null!, mProgressBar = null!, mOutlineImg = null!;
    [Field] Label mProgressText = null!;
    [Field] FadeGroup mFacePic = null!;
    [Field] Sound mFingerScanCompleteClip = null!, mScanProgressClip = null!;

    bool isScanning, isScanningComplete;

    /// <summary>Seconds until the scan is complete.</summary>
    float mScanDuration;

    protected override void OnEnabled()
    {
        ResetUI();
        ShowOutline();
    }

    protected override void OnDisabled() => QZ_SoundManager.Instance.StopAudioClip(mScanProgressClip);

    protected override void OnPointerDown(Pointer p)
    {
        if (isScanning || isScanningComplete) return;
        isScanning = true;
        mFPGameManager.ShowCulpritDesc(kRequiredScanTime);
        mFacePic.FadeTo(1, kRequiredScanTime);
        QZ_SoundManager.Instance.PlayAudioClip(mScanProgressClip);
    }

    protected override void OnPointerUp(Pointer p)
    {
        if (!isScanning || isScanningComplete) return;
        ResetUI();
        // The outline stays hidden during the "incorrect" clip; ShowOutline brings it back when
        // that clip completes.
        mOutlineImg.Node.Active = false;
        mFingerPrintScannerSpine.Play(track: 0, "incorrect", loop: false).Completed += ShowOutline;
        mFingerPrintScannerSpine.Queue(track: 0, "idle", loop: true);
        // The sound of the scan plays on this source.
        QZ_SoundManager.Instance.StopAudioClip(QZ_AudioSourceFor.eAudioSource_1);
    }

    protected override void OnFrame()
    {
        if (!isScanning || isScanningComplete) return;
        mScanDuration -= Clock.Delta;
        var secondsLeft = Math.Max(1, (int)MathF.Ceiling(mScanDuration));
        // In spite of the term's name, its text is "Scanning:".
        mProgressText.Text = $"{Texts.Find("SCAN_COMPLETE")} {secondsLeft}...";
        // With 2 of 5 seconds left, the fill is 1 - 2 / 5 = 0.6.
        mProgressBar.Fill = mScannerOverlay.Fill = 1 - mScanDuration / kRequiredScanTime;
        if (mScanDuration > 0) return;
        // isScanning stays true, so this flag alone keeps the next frame from completing the game
        // again and a release from resetting the result.
        isScanningComplete = true;
        mOutlineImg.Color = mGreenColor;
        mProgressText.Text = Texts.Find("SCAN_COMPLETED")!;
        QZ_SoundManager.Instance.PlayAudioClip(mFingerScanCompleteClip);
        mFPGameManager.Complete();
    }

    void ShowOutline()
    {
        mOutlineImg.Node.Active = true;
        mOutlineImg.Color = Color.White;
    }

    void ResetUI()
    {
        mFPGameManager.StopPrinitingDesc();
        isScanning = isScanningComplete = false;
        mFingerPrintScannerSpine.Play(track: 0, "idle", loop: true);
        mProgressText.Text = Texts.Find("PLACE_FINGER")!;
        mProgressBar.Fill = mScannerOverlay.Fill = 0;
        // The next press starts from the full time, whatever was reached before.
        mScanDuration = kRequiredScanTime;
        // The fade has to stop first, or it would go on raising the alpha that is cleared here.
        Tween.StopAll(mFacePic.Node);
        mFacePic.Alpha = 0;
    }
}
