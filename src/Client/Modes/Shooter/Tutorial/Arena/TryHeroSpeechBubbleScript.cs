/*
 * Pops up a text bubble at its initial place or at a given node, and hides it three seconds after
 * the latest message.
 */
namespace Client;

/// <summary>A speech bubble that is shown for a moment.</summary>
public sealed class TryHeroSpeechBubbleScript : Component
{
    const float kDisplayTime = 3;

    [Field] Node mBubbleContainer = null!;
    [Field] Label txtMsg = null!;

    Vector2 mInitialPosition;

    public bool IsShown => mBubbleContainer.Active;

    /// <param name="trToPos">Where the bubble appears; null for its initial position.</param>
    public void SetMsg(string sMsg, Node? trToPos, float fScl)
    {
        txtMsg.Text = sMsg;
        // Without this reset, a call with no target would leave the bubble at the node of an
        // earlier message.
        mBubbleContainer.Position = mInitialPosition;
        mBubbleContainer.Scale = Vector2.Zero;
        mBubbleContainer.Active = true;
        if (trToPos is not null) mBubbleContainer.WorldPosition = trToPos.WorldPosition;
        mBubbleContainer.ScaleTo(fScl, fScl, 0.2f).With(Ease.OutBack);
        // A timer left from an earlier message would hide this one too soon.
        Unschedule(Hide);
        Schedule(Hide, kDisplayTime);
    }

    public void Hide()
    {
        Unschedule(Hide);
        mBubbleContainer.Active = false;
    }

    protected override void OnCreated() => mInitialPosition = mBubbleContainer.Position;
}
