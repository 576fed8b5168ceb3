using Client;

namespace VelMora.UI;

/// <summary>Says over an empty list why it is empty.</summary>
public sealed class StatusView : Component
{
    [Field] Label statusText = null!;

    [Field] Image statusIcon = null!;

    /// <param name="picture">None while something is still on its way.</param>
    public void Open(string statusMsg, string? picture)
    {
        statusText.Term = statusMsg;
        if (picture != null) statusIcon.Sprite = Content.Get<Sprite>(picture);
        (statusText.Node.Active, statusIcon.Node.Active) = (true, picture != null);
    }

    public void Close() => statusText.Node.Active = statusIcon.Node.Active = false;
}
