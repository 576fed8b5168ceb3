/*
 * Fills the racks with shuffled items, makes one of them the customer's wish, and compares the
 * typed code with that rack's code on Enter. One index links mItemHolder, mPlacementCodes and
 * mRacks, so their order has to match. The typed text changes only through ShowInput, which keeps
 * the display and the button colours in step with it. Once the code is right, mIsVending blocks
 * further input until the task is enabled again.
 */
using System.Collections;
using Client;
using QZ_MiniTasks;

namespace JB_MiniTasks.VendingMachine;

/// <summary>Mini-game in which the player types the code of the item that the customer wants.</summary>
public sealed class VMGameManager : QZMiniTaskBaseDetails
{
    const int kCodeLength = 2;
    const string kKeys = "ABC123";
    const float kHintDelay = 3.5f, kFlickerTime = 0.05f, kDimAlpha = 0.8f, kMinFlickerPause = 5, kMaxFlickerPause = 10;
    /// <summary>
    /// The position is the index of the rack, so index 4 is "B2". There must be a code for each
    /// holder, and kKeys must contain the characters used here.
    /// </summary>
    static readonly string[] mPlacementCodes = ["A1", "A2", "A3", "B1", "B2", "B3", "C1", "C2", "C3"];
    static readonly Color mActiveColor = Color.White, mInActiveColor = Color.White with { A = 0.5f };

    [Field] FadeGroup mTubeLight = null!;
    [Field] List<Node> mItemHolder = [];
    [Field] Template mEmptyRackPrefab = null!, mInputKeyPrefab = null!;
    [Field] List<Template> mItemPrefab = [];
    [Field] Node mRequiredItemHolder = null!, mInputHolder = null!;
    [Field] Touch mEarseBtn = null!, mEnterBtn = null!;
    [Field] Label mVendingMachineText = null!;
    [Field] Sound mButtonTapClip = null!, mSpringRotateClip = null!, mNoItemFoundClip = null!;

    readonly List<VMRackItemHolder> mRacks = [];
    readonly List<PadKey> mKeys = [];
    string mPlayerInputValue = "";

    /// <summary>Index of the rack with the item that the customer wants.</summary>
    int mRequiredItemIndex;
    bool mIsVending;

    protected override void OnCreated()
    {
        // Subscribed here and not in OnEnabled, which would add the handlers again whenever the
        // task opens.
        mEarseBtn.Tapped += OnEarseBtnClicked;
        mEnterBtn.Tapped += OnEnterBtnClicked;
    }

    protected override void OnEnabled()
    {
        mIsVending = false;
        // The racks come first, because the hint in FillTheInputSection needs mRequiredItemIndex.
        FillTheRacks();
        FillTheInputSection();
        ShowInput("");
        Run(Flicker());
    }

    protected override void OnDisabled()
    {
        foreach (var rack in mRacks) rack.Node.Destroy();
        foreach (var key in mKeys) key.Node.Destroy();
        foreach (var wanted in mRequiredItemHolder.Children) wanted.Destroy();
        mRacks.Clear();
        mKeys.Clear();
    }

    protected override void OnFrame()
    {
        // The keyboard shares the handlers of the buttons, and with them their checks.
        if (GameKeys.WentDown("Backspace")) OnEarseBtnClicked();
        if (GameKeys.WentDown("Enter")) OnEnterBtnClicked();
    }

    void FillTheRacks()
    {
        var order = QZ_MiniTasksManager.GenerateSequenceWithoutRepeation(Enumerable.Range(0, mItemPrefab.Count), mItemHolder.Count);
        for (var i = 0; i < mItemHolder.Count; i++)
        {
            var rack = mEmptyRackPrefab.Make(mItemHolder[i]).Get<VMRackItemHolder>()!;
            rack.Fill(mPlacementCodes[i], mItemPrefab[order[i]]);
            mRacks.Add(rack);
        }
        GetRequiredItemToVend(order);
    }

    /// <summary>Chooses the item that the customer wants, and shows it in the speech bubble.</summary>
    /// <param name="order">Index of the item in each rack.</param>
    void GetRequiredItemToVend(List<int> order)
    {
        // Candidates are indexes of racks, without those that hold a defect. At least one rack
        // must hold an item that can be vended.
        var candidates = Enumerable.Range(0, mRacks.Count).Where(i => mRacks[i].mItemInRack.CanBeVended);
        mRequiredItemIndex = QZ_MiniTasksManager.GenerateSequenceWithoutRepeation(candidates, requiredCount: 1)[0];
        // Goes from rack to item through the order: if rack 4 is chosen and order[4] is 7, a
        // second copy of item 7 appears in the bubble.
        var wanted = mItemPrefab[order[mRequiredItemIndex]].Make(mRequiredItemHolder);
        wanted.Position = new(0, wanted.Get<VMRackItem>()!.HeightInBubble);
    }

    void FillTheInputSection()
    {
        foreach (var character in kKeys)
        {
            var key = mInputKeyPrefab.Make(mInputHolder).Get<PadKey>()!;
            key.InitializeBtn($"{character}", OnInputKeyClicked);
            mKeys.Add(key);
        }
        var firstKey = mKeys.Find(key => key.Value == mPlacementCodes[mRequiredItemIndex][..1])!;
        firstKey.Hint.Show(kHintDelay);
    }

    void OnInputKeyClicked(string value)
    {
        foreach (var key in mKeys) key.Hint.Hide();
        // Any key ends the hint, even if its character is ignored because two are already typed.
        if (!mIsVending && mPlayerInputValue.Length < kCodeLength) ShowInput(mPlayerInputValue + value);
    }

    void OnEarseBtnClicked()
    {
        // The check for empty text also protects the slice below, which would throw on an empty
        // string.
        if (mIsVending || mPlayerInputValue == "") return;
        PadKey.Dip(mEarseBtn.Node, mButtonTapClip);
        ShowInput(mPlayerInputValue[..^1]);
    }

    void OnEnterBtnClicked()
    {
        // An incomplete code is ignored rather than reported as not found.
        if (mIsVending || mPlayerInputValue.Length < kCodeLength) return;
        PadKey.Dip(mEnterBtn.Node, mButtonTapClip);
        if (mPlayerInputValue == mPlacementCodes[mRequiredItemIndex])
        {
            // Set before the animation starts, so that a second Enter can't vend again.
            mIsVending = true;
            mVendingMachineText.Text = Texts.Find("VENDING") + "...";
            Run(ShowItemVendedAnim(mRacks[mRequiredItemIndex]));
            return;
        }
        // Clears the input first, since ShowInput writes its own prompt to the display. The
        // message set after it then stays until the next character is typed.
        ShowInput("");
        mVendingMachineText.Text = Texts.Find("ITEM_NOT_FOUND") + "...";
        QZ_SoundManager.Instance.PlayAudioClip(mNoItemFoundClip);
    }

    IEnumerator ShowItemVendedAnim(VMRackItemHolder rack)
    {
        QZ_SoundManager.Instance.PlayAudioClip(mSpringRotateClip);
        rack.Turn("spring", loop: false);
        yield return Wait.Seconds(0.2f);
        // Draws the row in front of the lower rows, since the item falls past them. The row holds a group of slots, and each slot holds a rack.
        var row = rack.Node.Parent!.Parent!.Parent!;
        row.Index = int.MaxValue;
        rack.mItemInRack.SetItemFallAnim();
        // Gives the fall half a second before the spring starts to turn in a loop. With the delay
        // below, the task ends about 2.2 seconds after the right code.
        yield return Wait.Seconds(0.5f);
        rack.Turn("spring_rotate", loop: true);
        Host.EndMiniTask(delay: 1.5f);
    }

    void ShowInput(string typed)
    {
        mPlayerInputValue = typed;
        mVendingMachineText.Text = typed == "" ? Texts.Find("ENTER_INPUT")! : typed;
        EnableOrDisableInputBtn();
    }

    void EnableOrDisableInputBtn()
    {
        // Erase looks active from one character on, Enter only with two. This changes just the
        // colour; the handlers do the actual blocking.
        mEarseBtn.Node.Get<Image>()!.Color = mPlayerInputValue == "" ? mInActiveColor : mActiveColor;
        mEnterBtn.Node.Get<Image>()!.Color = mPlayerInputValue.Length < kCodeLength ? mInActiveColor : mActiveColor;
    }

    IEnumerator Flicker()
    {
        while (true)
        {
            yield return mTubeLight.FadeTo(kDimAlpha, kFlickerTime).Loop(times: 4, LoopKind.Back); // dims twice
            // Waits 5 to 10 seconds: a random value of 0.5 gives 7.5.
            yield return Wait.Seconds(kMinFlickerPause + App.Random.NextSingle() * (kMaxFlickerPause - kMinFlickerPause));
        }
    }
}
