/*
 * Queues a banner with one message: Open stores the text under "msg", and InitializeUI reads it
 * back under the same key.
 */
namespace Client;

/// <summary>Announces something rare on the map, such as a mystery power-up.</summary>
public sealed class SpecialMsgPopUpScreen : BannerPopUp
{
    const string POWER_KEY = "SpecialKill";

    [Field] Label txtMsg = null!;

    protected override string SoundKey => POWER_KEY;

    public static void Open(string message) => UIManager.Instance.QueuePush(ScreenId.SpecialMsgPopUpScreenID, new() { ["msg"] = message });

    public override void InitializeUI(Data data)
    {
        // Without a message the label is emptied, as ToUpperInvariant needs a string.
        txtMsg.Text = (data.Get<string>("msg") ?? "").ToUpperInvariant();
        PWConsoleMessageScript.Instance?.HideConsoleMessage();
    }
}
