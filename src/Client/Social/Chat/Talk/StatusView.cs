using Client;

namespace VelMora.UI;

/// <summary>Explains why a list is empty.</summary>
public sealed class StatusView : Component
{
    [Field] Label statusText = null!;

    [Field] Image statusIcon = null!;

    /// <param name="picture">Name of the image; null for none, as while the list is loading.</param>
    public void Open(string statusMsg, string? picture)
    {
        statusText.Term = statusMsg;
        if (picture != null) statusIcon.Sprite = Content.Get<Sprite>(picture);
        (statusText.Node.Active, statusIcon.Node.Active) = (true, picture != null);
    }

    public void Close() => statusText.Node.Active = statusIcon.Node.Active = false;
}
