/*
 * Draws a cell and its code, fades in the cards and then the keypad, and checks the typed digits
 * as soon as the third is in. Open runs the intro as a coroutine; from then on OnKeyPressed drives
 * the game. A full mPlayerInputValue also serves as a lock: more digits are ignored until
 * ResetInputCharacters empties it after a wrong code, and after the right code it stays full until
 * the task is enabled again.
 */
using System.Collections;
using QZ_MiniTasks;

namespace JB_MiniTasks.OpenTheCell;

/// <summary>Mini-game in which the player opens the only cell of block B by typing its number.</summary>
public sealed class OCGameManager : QZMiniTaskBaseDetails
{
    const string kDefaultText = "B _ _ _", numberList = "1234567890";
    const int kKeyCodeLength = 3;
    const float kCodeDelay = 0.5f, kKeyDelay = 0.5f, kFadeInTime = 0.5f, kHintDelay = 3, kWrongTime = 0.7f, kKeyboardFadeTime = 0.1f;
    static readonly Color sRed = new(1, 0, 0), sYellow = new(1, 235 / 255f, 4 / 255f), sGreen = new(0, 1, 0);

    [Field] List<OCCellCard> mCellCards = [];
    [Field] Template mKeyPrefab = null!;
    [Field] Node mKeyHolder = null!;
    [Field] Label mCodeText = null!;
    [Field] FadeGroup mPatternCG = null!, mKeyboardCG = null!;
    [Field] Image mMainIndicator = null!;
    [Field] List<Image> mSmallIndicators = [];
    [Field] Sound mCellUnlockClip = null!, mWrongCellClip = null!, m_IntroClip = null!;

    readonly List<PadKey> mKeys = [];
    string mPlayerInputValue = "", mRequiredCodeValue = "";
    int mRequiredCellCard;

    protected override void OnEnabled()
    {
        mPatternCG.Alpha = mKeyboardCG.Alpha = 0;
        mKeyboardCG.Touchable = true;
        // Has to be chosen before Open reaches GenerateCodes, which gives this card the letter B
        // and keeps its code.
        mRequiredCellCard = App.Random.Next(mCellCards.Count);
        ResetInputCharacters();
        QZ_SoundManager.Instance.PlayAudioClip(m_IntroClip);
        Run(Open());
    }

    protected override void OnDisabled()
    {
        foreach (var key in mKeys) key.Node.Destroy();
        mKeys.Clear();
    }

    IEnumerator Open()
    {
        yield return Wait.Seconds(kCodeDelay);
        GenerateCodes();
        mPatternCG.FadeTo(1, kFadeInTime);
        yield return Wait.Seconds(kKeyDelay);
        GenerateKeyBoardKeys();
        yield return mKeyboardCG.FadeTo(1, kFadeInTime);
        // A player who has typed during the fade needs no hint.
        if (mPlayerInputValue != "") yield break;
        var firstKey = mKeys.Find(key => key.Value == mRequiredCodeValue[..1])!;
        firstKey.Hint.Show(kHintDelay);
    }

    void GenerateKeyBoardKeys()
    {
        foreach (var digit in numberList)
        {
            var key = mKeyPrefab.Make(mKeyHolder).Get<PadKey>()!;
            key.InitializeBtn($"{digit}", OnKeyPressed);
            mKeys.Add(key);
        }
    }

    void GenerateCodes()
    {
        for (var i = 0; i < mCellCards.Count; i++)
        {
            // The code is text, so a leading zero survives: 0, 4 and 7 give "047". Another cell
            // may happen to get the same digits, which does no harm, as only the code of the B
            // cell is compared.
            var code = string.Concat(QZ_MiniTasksManager.GenerateSequenceWithoutRepeation(Enumerable.Range(0, 10), kKeyCodeLength));
            if (i == mRequiredCellCard) mRequiredCodeValue = code;
            var block = i == mRequiredCellCard ? 'B' : 'C';
            mCellCards[i].InitializeCard($"{block}<color=#900c0c>{code}</color>");
        }
    }

    void OnKeyPressed(string digit)
    {
        foreach (var key in mKeys) key.Hint.Hide();
        if (mPlayerInputValue.Length == kKeyCodeLength) return;
        // Before the digit is added, the length is the index of its lamp: 0 for the first digit, 2
        // for the last. The check above keeps it from reaching 3.
        mSmallIndicators[mPlayerInputValue.Length].Color = sYellow;
        mPlayerInputValue += digit;
        mCodeText.Text = "B " + string.Join(' ', mPlayerInputValue.AsEnumerable());
        if (mPlayerInputValue.Length < kKeyCodeLength) return;
        if (mPlayerInputValue != mRequiredCodeValue)
        {
            EnableOrDisableKeyboard(shouldDisable: true);
            QZ_SoundManager.Instance.PlayAudioClip(mWrongCellClip);
            // The wrong digits stay visible for 0.7 seconds with the keypad off; the reset then
            // clears them and turns it on again.
            this.After(kWrongTime, ResetInputCharacters);
            return;
        }
        mCellCards[mRequiredCellCard].SetUnlockState(mRequiredCodeValue);
        ShowLamps(sGreen);
        QZ_SoundManager.Instance.PlayAudioClip(mCellUnlockClip);
        Host.EndMiniTask(delay: 1);
    }

    void EnableOrDisableKeyboard(bool shouldDisable)
    {
        mKeyboardCG.FadeTo(shouldDisable ? 0.5f : 1, kKeyboardFadeTime);
        // Touch changes at once, without waiting for the fade.
        mKeyboardCG.Touchable = !shouldDisable;
    }

    void ResetInputCharacters()
    {
        mPlayerInputValue = "";
        mCodeText.Text = kDefaultText;
        ShowLamps(sRed);
        // The keyboard stays hidden until it has keys.
        if (mKeys.Count > 0) EnableOrDisableKeyboard(shouldDisable: false);
    }

    void ShowLamps(Color color)
    {
        mMainIndicator.Color = color;
        foreach (var lamp in mSmallIndicators) lamp.Color = color;
    }
}
