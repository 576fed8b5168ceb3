/*
 * Fills one row of the phrase list, passes the row itself to a callback when it is tapped, and
 * lights its background through a short coroutine.
 */
using System.Collections;

namespace Client;

/// <summary>A ready-made message that the player can send.</summary>
public sealed class InGameChatScript : Component
{
    const float kLitTime = 0.3f;

    [Field] Button btn = null!;
    [Field] Label txtMsg = null!;
    [Field] FadeGroup cgSelectBg = null!;

    public QuickChatItem quickChatItem { get; private set; } = null!;

    public void SetChat(QuickChatItem quickChatItem, Action<InGameChatScript> action)
    {
        this.quickChatItem = quickChatItem;
        txtMsg.Term = quickChatItem.Description;
        cgSelectBg.Alpha = 0;
        // Call SetChat once per row: each call adds a handler, so after two calls one tap would
        // run both actions.
        btn.Tapped += () => action(this);
    }

    /// <summary>Makes the message light up for a moment.</summary>
    public void SetColorOfBG() => Run(LightUp());

    IEnumerator LightUp()
    {
        cgSelectBg.Alpha = 1;
        yield return Wait.Seconds(kLitTime);
        cgSelectBg.Alpha = 0;
    }
}
