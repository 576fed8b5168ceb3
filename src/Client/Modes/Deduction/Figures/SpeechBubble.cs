namespace Client;

/// <summary>A few words over somebody's head.</summary>
public sealed class SpeechBubble : Component
{
    const float kStays = 2, kFades = 1, kPadding = 0.7f, kDrawnWide = 3, kTextUnits = 100;

    [Field] Image mBubble = null!;
    [Field] Label txtBubbleMsg = null!;

    public bool isBubbleEnable { get; private set; }

    protected override void OnCreated() => (mBubble.Node.Active, txtBubbleMsg.Node.Active) = (false, false);

    /// <summary>The newest words count; the same ones stay as they are.</summary>
    public void Show(string sMsg)
    {
        if (isBubbleEnable && txtBubbleMsg.Text == sMsg) return;
        isBubbleEnable = mBubble.Node.Active = txtBubbleMsg.Node.Active = true;
        txtBubbleMsg.Text = sMsg;
        mBubble.Node.Scale = new(MathF.Max(1.2f, txtBubbleMsg.WantedWidth / kTextUnits + kPadding) / kDrawnWide, 1);
        Tween.StopAll(mBubble.Node);
        Tween.StopAll(txtBubbleMsg.Node);
        mBubble.Alpha = txtBubbleMsg.Alpha = 1;
        txtBubbleMsg.FadeTo(0, kFades).After(kStays);
        mBubble.FadeTo(0, kFades).After(kStays).OnEnd(HideBubble);
    }

    void HideBubble() => isBubbleEnable = mBubble.Node.Active = txtBubbleMsg.Node.Active = false;
}
