using Client;

namespace VelMora.UI;

/// <summary>Explains why a list is empty.</summary>
public sealed class StatusView : Component
{
    [Field] Label statusText = null!;

    [Field] Image statusIcon = null!;

    /// <param name="image">Name of the image above the text; null for none.</param>
    public void Open(string statusMsg, string? image)
    {
        statusText.Term = statusMsg;
        if (image != null) statusIcon.Sprite = Content.Get<Sprite>(image);
        statusText.Node.Active = true;
        statusIcon.Node.Active = image != null;
    }

    public void Close() => statusText.Node.Active = statusIcon.Node.Active = false;
}
