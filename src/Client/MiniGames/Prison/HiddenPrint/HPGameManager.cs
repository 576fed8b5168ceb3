using System.Collections;
using QZ_MiniTasks;

namespace JB_MiniTasks.HiddenPrint;

/// <summary>Mini-game in which the player searches with a magnifying glass for fingerprints or cracks, among other marks.</summary>
public sealed class HPGameManager : QZMiniTaskBaseDetails
{
    const float kFadeTime = 0.5f, kHintTime = 1.5f;
    /// <summary>Alpha of a mark that has been found. It can hardly be seen any more.</summary>
    const float kFoundAlpha = 0.01f;
    const string glassMovingAnimation = "magnifying_glass", glassIdleAnimation = "magnifying_search", glassSearchAnimation = "search";
    const string glassSearchCorrectAnimation = "search_idle", glassSearchIncorrectAnimation = "search_wrong";
    static readonly Color sGreen = new(0, 1, 0), sRed = new(1, 0.3f, 0.3f);

    [Field] HPGlassFilter mFilter = null!;

    /// <summary>All marks, and those among them that the player has to find.</summary>
    [Field] List<Node> Prints = [], Fingerprints = [];
    [Field] Skeleton MagnifyingGlass = null!;
    [Field] Sound NegativeFeedback = null!, PositiveFeedback = null!;
    [Field] HintBanner HintBGImage = null!;

    /// <summary>Shows how many marks have been found, and how many there are to find.</summary>
    [Field] Label CrackCounterText = null!;
    [Field, Term] string mTask = "", mRight = "", mWrong = "";

    /// <summary>The marks that are still to be found.</summary>
    readonly List<Node> mFingerprints = [];
    Routine? Scan;
    Node? mUnderLens;

    protected override void OnCreated() => mFilter.OnObjectDetected = Detected;

    protected override void OnEnabled() => Run(Open());

    IEnumerator Open()
    {
        mFingerprints.Clear();
        mFingerprints.AddRange(Fingerprints);
        ShowCount();
        // The marks exchange their positions at random.
        var places = Prints.ConvertAll(print => print.Position);
        var order = QZ_MiniTasksManager.GenerateSequenceWithoutRepeation(Enumerable.Range(0, places.Count), places.Count);
        for (var i = 0; i < Prints.Count; i++)
        {
            Prints[i].Get<Image>()!.Alpha = 1;
            Prints[i].Position = places[order[i]];
            Prints[i].Active = false;
            if (FilledOf(Prints[i]) is { } filled) filled.Alpha = 0;
        }
        MagnifyingGlass.Play(track: 0, glassMovingAnimation, loop: true);
        HintBGImage.Show(mTask, Color.White, delay: 1, kHintTime);
        yield return Wait.Seconds(2);
        foreach (var print in Prints) print.Active = true;
        MagnifyingGlass.Play(track: 0, glassIdleAnimation, loop: false);
        yield return Wait.Seconds(0.5f);
        mFilter.mCanMove = true;
    }

    /// <summary>Image of the filled crack; null if the mark isn't a crack.</summary>
    static Image? FilledOf(Node print) => print.Children.FirstOrDefault()?.Get<Image>();

    void Detected(bool entered, Node mark)
    {
        if (mFingerprints.Count == 0 || !Prints.Contains(mark)) return;
        // The lens may reach the next mark before it leaves the last one.
        if (!entered && mark != mUnderLens) return;
        mUnderLens = entered ? mark : null;
        Stop(Scan);
        if (entered) Scan = Run(Scanning(mark));
        else MagnifyingGlass.Play(track: 0, glassIdleAnimation, loop: false);
    }

    IEnumerator Scanning(Node mark)
    {
        // The mark may lie under the lens before the search begins.
        yield return Wait.Until(() => mFilter.mCanMove);
        MagnifyingGlass.Play(track: 0, glassSearchAnimation, loop: false);
        yield return Wait.Seconds(1);
        // False for a mark that was found before, too.
        var isReal = mFingerprints.Contains(mark);
        var result = isReal ? glassSearchCorrectAnimation : glassSearchIncorrectAnimation;
        MagnifyingGlass.Play(track: 0, result, loop: false);
        yield return Wait.Seconds(0.5f);
        if (!isReal)
        {
            QZ_SoundManager.Instance.PlayAudioClip(NegativeFeedback, shouldUseSecondAudioSource: true);
            HintBGImage.Show(mWrong, sRed, delay: 0, kHintTime);
            yield break;
        }
        QZ_SoundManager.Instance.PlayAudioClip(PositiveFeedback, shouldUseSecondAudioSource: true);
        HintBGImage.Show(mRight, sGreen, delay: 0, kHintTime);
        mark.Get<Image>()!.FadeTo(kFoundAlpha, kFadeTime);
        FilledOf(mark)?.FadeTo(1, kFadeTime);
        mFingerprints.Remove(mark);
        ShowCount();
        if (mFingerprints.Count == 0) FingerprintFound();
    }

    /// <summary>Ends the mini-game. Called when all marks have been found.</summary>
    void FingerprintFound() => Host.EndMiniTask(delay: 2);

    void ShowCount() => CrackCounterText.Text = $"{Fingerprints.Count - mFingerprints.Count}/{Fingerprints.Count}";
}
