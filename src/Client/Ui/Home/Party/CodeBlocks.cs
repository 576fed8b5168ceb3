/*
 * Builds one CodeBlock per character of a room code and keeps them in step with mCode, the
 * upper-case text shown last. With a field, its own label is made transparent and the blocks take
 * its place: typing arrives through the Changed event. Without a field, the code comes from a call
 * to Show, as in QZInvitePopup.
 */
using QZ_MiniTasks;

namespace Client;

/// <summary>Shows a room code in toy blocks: a given one, or the one that the player is typing into a field.</summary>
public sealed class CodeBlocks : Component
{
    const float kDropFrom = 40, kDropTime = 0.15f, kHopTime = 0.3f, kHopInterval = 0.05f, kBlinkPeriod = 1.06f;

    [Field] InputField? mField;
    [Field] Node mRow = null!;
    [Field] Template mBlock = null!;
    [Field] List<string> mStyles = ["toy-teal", "toy-sky", "toy-orange", "toy-violet", "toy-red", "toy-lime"];

    readonly List<CodeBlock> mBlocks = [];
    string mCode = "";

    protected override void OnCreated()
    {
        for (var i = 0; i < RoomCode.kRoomCodeLength; i++)
        {
            var block = mBlock.Make(mRow).Get<CodeBlock>()!;
            block.SetStyle(mStyles[i % mStyles.Count]);
            mBlocks.Add(block);
        }
    }

    protected override void OnEnabled()
    {
        if (mField == null) return;
        mField.Label.Alpha = 0;
        mField.Changed += OnTyped;
        Show(mField.Text);
    }

    protected override void OnDisabled()
    {
        if (mField != null) mField.Changed -= OnTyped;
    }

    protected override void OnFrame()
    {
        if (mField == null) return;
        // The field may have been cleared silently.
        if (mField.Text.Length != mCode.Length) Show(mField.Text);
        // Lit for the first 0.53 s of every 1.06 s, at the first empty block. A full code has no
        // such block, so no caret.
        var isLit = mField.IsFocused && Clock.AppNow % kBlinkPeriod < kBlinkPeriod / 2;
        for (var i = 0; i < mBlocks.Count; i++) mBlocks[i].ShowCaret(isLit && i == mCode.Length);
    }

    public void Show(string code)
    {
        mCode = code.ToUpperInvariant();
        for (var i = 0; i < mBlocks.Count; i++)
        {
            string letter = i < mCode.Length ? mCode[i].ToString() : "";
            mBlocks[i].Show(letter, kDropFrom, kDropTime);
        }
    }

    void OnTyped(string text)
    {
        // Compared before Show overwrites mCode. Deleting a letter makes no sound.
        if (text.Length > mCode.Length) QZ_SoundManager.Instance.PlayAudioClip("Card_Tap");
        Show(text);
        if (text.Length != RoomCode.kRoomCodeLength) return;
        // The first block hops after 0.15 s, when the last letter has dropped in, and each further
        // one 0.05 s later.
        for (var i = 0; i < mBlocks.Count; i++) mBlocks[i].Hop(after: kDropTime + i * kHopInterval, kHopTime);
    }
}
