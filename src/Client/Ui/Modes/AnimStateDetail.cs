using Protocol.Rooms;

namespace Client;

/// <summary>How the picture of a map moves while it is chosen, while it is not, and when it is picked.</summary>
public readonly record struct AnimStateDetail(string SelectedState, string DeselectedState, string ClickedState)
{
    /// <summary>Without names for a map whose picture stands still.</summary>
    public static AnimStateDetail For(GameMap map) => map switch
    {
        GameMap.PRISON => new("prison_loop", "prison_idle", "prison_start"),
        GameMap.MANSION => new("mansion_loop", "mansion_idle", "mansion_start"),
        _ => new("", "", ""),
    };
}
