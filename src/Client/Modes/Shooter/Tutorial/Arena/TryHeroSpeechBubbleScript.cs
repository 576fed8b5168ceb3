namespace Client;

/// <summary>A few words beside something, for a moment.</summary>
public sealed class TryHeroSpeechBubbleScript : Component
{
    const float kReading = 3;

    [Field] Node mBubbleContainer = null!;
    [Field] Label txtMsg = null!;

    Vector2 mUsualPlace;

    public bool IsShown => mBubbleContainer.Active;

    /// <param name="trToPos">None: where it stood at first.</param>
    public void SetMsg(string sMsg, Node? trToPos, float fScl)
    {
        txtMsg.Text = sMsg;
        mBubbleContainer.Position = mUsualPlace;
        mBubbleContainer.Scale = Vector2.Zero;
        mBubbleContainer.Active = true;
        if (trToPos is not null) mBubbleContainer.WorldPosition = trToPos.WorldPosition;
        mBubbleContainer.ScaleTo(fScl, fScl, 0.2f).With(Ease.OutBack);
        Unschedule(Hide);
        Schedule(Hide, kReading);
    }

    public void Hide()
    {
        Unschedule(Hide);
        mBubbleContainer.Active = false;
    }

    protected override void OnCreated() => mUsualPlace = mBubbleContainer.Position;
}
