namespace Client;

/// <summary>A small head in a player's colour.</summary>
public sealed class PlayerIcon : Component
{
    [Field] Image? PlayerHead;

    public void SetPlayerColor(Color color)
    {
        if (PlayerHead != null) PlayerHead.Color = color;
    }

    /// <summary>Sets the colour by its id. An unknown id changes nothing.</summary>
    public void SetPlayerColor(int? colorId)
    {
        if (GameManager.GetInstance().GameObjectData.Colors.Find(color => color.Id == colorId) is { } known) SetPlayerColor(known.Color);
    }
}
