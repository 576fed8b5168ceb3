/*
 * Fills a fixed row of columns with the favourites from QZPlayerProfileInfoManager, in their
 * order. Columns without a favourite are hidden, and favourites beyond the last column are left
 * out.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>Shows a player's outfit, colour, mode and map.</summary>
public sealed class QZPlayerProfileFavouriteView : Component
{
    [Field] List<QZPlayerProfileFavInfoColumn> mColumns = [];

    public void InitializePlayerFavouriteInfos(IPlayerProfileInfo info)
    {
        var favourites = QZPlayerProfileInfoManager.GetPlayerFavouritesInfo(info);
        foreach (var (i, column) in mColumns.Index())
        {
            column.Node.Active = i < favourites.Count;
            if (i < favourites.Count) column.SetData(favourites[i], info);
        }
    }
}
