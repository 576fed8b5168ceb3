using Protocol.Rooms;

namespace Client;

/// <summary>Names of the animations for the image of a map: while it is selected, while it isn't, and when it is tapped.</summary>
public readonly record struct AnimStateDetail(string SelectedState, string DeselectedState, string ClickedState)
{
    /// <summary>The animations of a map. The names are empty if its image isn't animated.</summary>
    public static AnimStateDetail For(GameMap map) => map switch
    {
        GameMap.PRISON => new("prison_loop", "prison_idle", "prison_start"),
        GameMap.MANSION => new("mansion_loop", "mansion_idle", "mansion_start"),
        _ => new("", "", ""),
    };
}
