using Client;

namespace VelMora.UI;

/// <summary>Says over an empty list why it is empty.</summary>
public sealed class StatusView : Component
{
    [Field] Label statusText = null!;

    /// <summary>Stands there while nobody has anything to say.</summary>
    [Field] Node statusIcon = null!;

    public void Open(string statusMsg, bool isWaiting)
    {
        statusText.Term = statusMsg;
        (statusText.Node.Active, statusIcon.Active) = (true, !isWaiting);
    }

    public void Close() => statusText.Node.Active = statusIcon.Active = false;
}
