/*
 * Makes the keys once in OnCreated, and starts each round in OnEnabled with a new number and a
 * random picture for the good screen. The digit and delete keys all report to OnRemoteBtnPressed,
 * which changes the input through ShowInput. The fourth digit starts ShowInputResult, which either
 * ends the task or shows a message and clears the input. Meanwhile mCanConsiderRemoteInput is
 * false, so that keys are ignored until RestartUserInput.
 */
using System.Collections;

namespace QZ_MiniTasks.TvRemote;

/// <summary>Mini-game in which the player types the channel number that the screen asks for.</summary>
public sealed class TVRGamePlayController : QZMiniTaskBaseDetails
{
    /// <summary>
    /// The delete key shares the callback with the digits, so its number has to lie outside 0 to 9.
    /// </summary>
    const int kChannelNumberLength = 4, kDeleteKey = -1;
    const float kResultDelay = 0.5f, kNotFoundTime = 1, kSwingTime = 1.5f, kSwingAngle = -10;

    [Field] Node mRemoteButtonHolder = null!, mBadScreen = null!, mGoodScreen = null!, mTailGO = null!, mFlowerGo = null!;
    [Field] Label mChannelNumberText = null!, mUserInputChannelNumberText = null!;
    [Field] Image mTvGoodScreen = null!;
    [Field] List<Sprite> mGoodScreenList = [];
    [Field] Template mRemoteButtonPrefab = null!, mDeleteInputBtnPrefab = null!, mEnterBtnPrefab = null!;
    [Field] Sound mButtonPressClip = null!;

    string mRequiredChannelNumber = "", mUserInputNumber = "";
    bool mCanConsiderRemoteInput;

    protected override void OnCreated()
    {
        InitializeRemoteButtons();
        // The swings repeat without end, so they are started once here and not again in each
        // round.
        SetSwingAnim(mTailGO);
        SetSwingAnim(mFlowerGo);
    }

    void InitializeRemoteButtons()
    {
        for (var digit = 1; digit <= 9; digit++) MakeKey(mRemoteButtonPrefab, digit);
        MakeKey(mDeleteInputBtnPrefab, kDeleteKey);
        MakeKey(mRemoteButtonPrefab, 0);
        // The enter key is only for show: the number is checked as soon as it has four digits.
        mEnterBtnPrefab.Make(mRemoteButtonHolder);
    }

    protected override void OnEnabled()
    {
        RestartUserInput();
        mRequiredChannelNumber = GenerateChannelNumber();
        mChannelNumberText.Text = mRequiredChannelNumber;
        mTvGoodScreen.Sprite = mGoodScreenList[App.Random.Next(mGoodScreenList.Count)];
        SetTvScreenState(isChannelLoaded: false);
    }

    /// <summary>Returns a random number in which no digit occurs twice.</summary>
    static string GenerateChannelNumber() =>
        string.Concat(QZ_MiniTasksManager.GenerateSequenceWithoutRepeation(Enumerable.Range(0, 10), kChannelNumberLength));

    static void SetSwingAnim(Node decoration) => decoration.TurnTo(kSwingAngle, kSwingTime).With(Ease.InOutSine).Loop(times: -1, LoopKind.Back);

    void MakeKey(Template template, int number) => template.Make(mRemoteButtonHolder).Get<TVRemoteButton>()!.InitializeButton(number, OnRemoteBtnPressed);

    void SetTvScreenState(bool isChannelLoaded)
    {
        mBadScreen.Active = !isChannelLoaded;
        mGoodScreen.Active = isChannelLoaded;
    }

    void OnRemoteBtnPressed(int buttonNumber)
    {
        // Without this check, keys pressed during the result could change the number before it is
        // compared, or start a second check.
        if (!mCanConsiderRemoteInput) return;
        QZ_SoundManager.Instance.PlayAudioClip(mButtonPressClip);
        if (buttonNumber == kDeleteKey) OnEarseButtonPressed();
        else ShowInput($"{mUserInputNumber}{buttonNumber}");
        // Only a digit can bring the length to four, since a deletion leaves at most three.
        if (mUserInputNumber.Length == kChannelNumberLength) Run(ShowInputResult());
    }

    void OnEarseButtonPressed()
    {
        // Cutting the last character off an empty string would throw, so deleting does nothing
        // when no digit is left.
        if (mUserInputNumber != "") ShowInput(mUserInputNumber[..^1]);
    }

    void ShowInput(string typed)
    {
        mUserInputNumber = typed;
        mUserInputChannelNumberText.Text = typed;
    }

    IEnumerator ShowInputResult()
    {
        mCanConsiderRemoteInput = false;
        yield return Wait.Seconds(kResultDelay);
        // The numbers are compared as text, so a leading zero counts: for 0417 the player has to
        // type the 0 too.
        if (mUserInputNumber == mRequiredChannelNumber)
        {
            SetTvScreenState(isChannelLoaded: true);
            Host.EndMiniTask(delay: 1);
            // Input stays locked after a win, until OnEnabled starts the next round.
            yield break;
        }
        Host.PlayAudioClipFor(QZCommonSounds.eWrongInputClip);
        // Only the label changes here; the wrong digits stay in mUserInputNumber until
        // RestartUserInput clears both.
        mUserInputChannelNumberText.Text = Texts.Find("NO_CHANNEL_FOUND")!;
        yield return Wait.Seconds(kNotFoundTime);
        RestartUserInput();
    }

    void RestartUserInput()
    {
        ShowInput("");
        mCanConsiderRemoteInput = true;
    }
}
