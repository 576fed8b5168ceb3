namespace Client;

/// <summary>A speech bubble above a figure, which fades out by itself.</summary>
public sealed class SpeechBubble : Component
{
    const float kShowTime = 2, kFadeTime = 1, kPadding = 0.7f, kMinWidth = 1.2f, kImageWidth = 3, kPixelsPerUnit = 100;

    [Field] Image mBubble = null!;
    [Field] Label txtBubbleMsg = null!;

    public bool isBubbleEnable { get; private set; }

    protected override void OnCreated()
    {
        mBubble.Node.Active = false;
        txtBubbleMsg.Node.Active = false;
    }

    /// <summary>Shows a text in place of the last one. Does nothing while the same text is still shown.</summary>
    public void Show(string sMsg)
    {
        if (isBubbleEnable && txtBubbleMsg.Text == sMsg) return;
        isBubbleEnable = mBubble.Node.Active = txtBubbleMsg.Node.Active = true;
        txtBubbleMsg.Text = sMsg;
        float width = MathF.Max(kMinWidth, txtBubbleMsg.WantedWidth / kPixelsPerUnit + kPadding);
        mBubble.Node.Scale = new(width / kImageWidth, 1);
        Tween.StopAll(mBubble.Node);
        Tween.StopAll(txtBubbleMsg.Node);
        mBubble.Alpha = txtBubbleMsg.Alpha = 1;
        txtBubbleMsg.FadeTo(0, kFadeTime).After(kShowTime);
        mBubble.FadeTo(0, kFadeTime).After(kShowTime).OnEnd(HideBubble);
    }

    void HideBubble() => isBubbleEnable = mBubble.Node.Active = txtBubbleMsg.Node.Active = false;
}
