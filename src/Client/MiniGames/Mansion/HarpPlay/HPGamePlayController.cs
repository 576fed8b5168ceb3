/*
 * Plays rounds in the StartGame routine, which picks a sequence, demonstrates it and then opens
 * input. OnHarpStringPressed compares each tap with the note that is due. The last right tap ends
 * the game; a wrong one runs ResetGame, which leads into StartGame again with a newly generated
 * sequence.
 */
using System.Collections;
using Tarsel.Analytics;

namespace QZ_MiniTasks.HarpPlay;

/// <summary>Mini-game in which the harp plays three notes and the player repeats them.</summary>
public sealed class HPGamePlayController : QZMiniTaskBaseDetails
{
    const int kNoteCount = 3;
    const float kFirstPause = 1.5f, kListenTime = 1, kDemoTintTime = 0.5f, kAnswerTintTime = 0.2f, kRetryDelay = 2;

    [Field] Node mHarpStrings = null!, mTapDisabler = null!;
    [Field] Label mInstructionText = null!;
    [Field] HPLevelIndicator mLevelIndicator = null!;
    [Field] Color mListenTimeInputColor, mInputTimeTextColor, mWrongInputTextColor;

    HPHarpString[] mStrings = [];
    List<int> mHarpPlaySequence = [];
    /// <summary>
    /// Index of the note that is due, and so also the number of right taps in this round.
    /// </summary>
    int mCurrentTapIndex;
    bool CanTakePlayerInput;

    protected override void OnCreated()
    {
        mStrings = mHarpStrings.GetAllBelow<HPHarpString>();
        // Subscribed here and not in OnEnabled, where each reopening would add a handler and one
        // tap would count several times.
        foreach (var harpString in mStrings) harpString.Pressed += OnHarpStringPressed;
    }

    protected override void OnEnabled() => Run(StartGame(kFirstPause));

    /// <summary>
    /// Input opens 1.5 + 1 + 3 × 1 = 5.5 seconds after the game is enabled. After a wrong tap it
    /// takes 2 + 0 + 1 + 3 = 6 seconds, including the delay in ResetGame.
    /// </summary>
    IEnumerator StartGame(float pause)
    {
        CanTakePlayerInput = false;
        mTapDisabler.Active = true;
        mCurrentTapIndex = 0;
        mHarpPlaySequence = QZ_MiniTasksManager.GenerateSequenceWithoutRepeation(mStrings.Select(harpString => harpString.Id), kNoteCount);
        mLevelIndicator.ResetAllLevelIndicators();
        SetInstructionText("", mListenTimeInputColor);
        yield return Wait.Seconds(pause);
        SetInstructionText(Texts.Find("LISTEN")!, mListenTimeInputColor);
        yield return Wait.Seconds(kListenTime);
        foreach (var id in mHarpPlaySequence)
        {
            StringOf(id).ShowSequencePlayAnim(kDemoTintTime, mListenTimeInputColor);
            // The string takes on the colour, and loses it again in the same time.
            yield return Wait.Seconds(2 * kDemoTintTime);
        }
        mTapDisabler.Active = false;
        SetInstructionText(Texts.Find("PLAY") + "...", mInputTimeTextColor);
        CanTakePlayerInput = true;
    }

    /// <summary>
    /// The id must belong to one of mStrings, since the result is used without a null check.
    /// </summary>
    HPHarpString StringOf(int id) => Array.Find(mStrings, harpString => harpString.Id == id)!;

    void OnHarpStringPressed(HPHarpString tapped)
    {
        if (!CanTakePlayerInput) return;
        if (tapped.Id != mHarpPlaySequence[mCurrentTapIndex])
        {
            // Cleared at once, so that more wrong taps during the retry delay can't start a second
            // ResetGame. mTapDisabler stays inactive until StartGame runs.
            CanTakePlayerInput = false;
            tapped.ShowHighlightAnim(kAnswerTintTime, mWrongInputTextColor);
            Run(ResetGame());
            return;
        }
        tapped.ShowSequencePlayAnim(kAnswerTintTime, mInputTimeTextColor);
        mCurrentTapIndex++;
        mLevelIndicator.UpdateLevelCompletedIcon(mCurrentTapIndex);
        if (mCurrentTapIndex < kNoteCount) return;
        // The index is now 3, past the last note, so another tap before the game closes must not
        // get as far as the comparison.
        CanTakePlayerInput = false;
        Host.EndMiniTask(delay: 0.3f);
    }

    IEnumerator ResetGame()
    {
        QZGameAnalyticsDataHandler.Instance.MiniGamesFailedCount++;
        Host.PlayWrongInputSoundClip();
        SetInstructionText(Texts.Find("WRONG")!, mWrongInputTextColor);
        ShowInputFeedback(isPositive: false, mInstructionText.Node);
        yield return Wait.Seconds(kRetryDelay);
        // The delay above replaces the first pause. Until it is over, the level indicators still
        // show how far the player got, as StartGame is what resets them.
        yield return StartGame(pause: 0);
    }

    void SetInstructionText(string text, Color color)
    {
        mInstructionText.Text = text;
        mInstructionText.Color = color;
    }
}
