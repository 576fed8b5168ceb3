using System.Collections;

namespace Client;

/// <summary>One phrase that I can call; it lights up when I do.</summary>
public sealed class InGameChatScript : Component
{
    const float kLit = 0.3f;

    [Field] Button btn = null!;
    [Field] Label txtMsg = null!;
    [Field] FadeGroup cgSelectBg = null!;

    public QuickChatItem quickChatItem { get; private set; } = null!;

    public void SetChat(QuickChatItem quickChatItem, Action<InGameChatScript> action)
    {
        this.quickChatItem = quickChatItem;
        txtMsg.Term = quickChatItem.Description;
        cgSelectBg.Alpha = 0;
        btn.Tapped += () => action(this);
    }

    public void SetColorOfBG() => Run(LightUp());

    IEnumerator LightUp()
    {
        cgSelectBg.Alpha = 1;
        yield return Wait.Seconds(kLit);
        cgSelectBg.Alpha = 0;
    }
}
