namespace Client;

/// <summary>A little head in a player's colour.</summary>
public sealed class PlayerIcon : Component
{
    [Field] Image? PlayerHead;

    public void SetPlayerColor(Color color)
    {
        if (PlayerHead != null) PlayerHead.Color = color;
    }

    /// <summary>A colour that the game does not know leaves the head as it is.</summary>
    public void SetPlayerColor(int? colorId)
    {
        if (GameManager.GetInstance().GameObjectData.Colors.Find(color => color.Id == colorId) is { } known) SetPlayerColor(known.Color);
    }
}
