namespace Client;

/// <summary>A label that shows a translated message.</summary>
public sealed class InfoMsgScript : Component
{
    [Field] Label msg = null!;

    public void SetMessage(string text) => msg.Text = ScriptLocalization.Get(text);
}
