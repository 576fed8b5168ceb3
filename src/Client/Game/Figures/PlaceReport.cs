using Protocol.Rooms;
using Protocol.Rooms.Classic;

namespace Client;

/// <summary>Sends the player's position to a classic room as often as the room asks for it. If the room rejects moves, the player is put back.</summary>
public sealed class PlaceReport : Component
{
    const int kDefaultRate = 10;

    readonly RejectedMoves mRejectedMoves = new();
    Position? mLastPosition;
    double mNextReport;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>Sends the position at intervals of real time, so that the rate stays the same if the match runs in slow motion.</summary>
    protected override void OnFrame()
    {
        if (Clock.AppNow < mNextReport) return;
        if (Game.GameData.Game is not { } room || Game.GetMyClassicFigure() is not { IsCarried: false } me) return;
        int reportsPerSecond = room.RefreshRate > 0 ? room.RefreshRate : kDefaultRate;
        float interval = 1f / reportsPerSecond;
        // After a pause, missed reports aren't made up for.
        mNextReport = Math.Max(mNextReport + interval, Clock.AppNow);
        if (room.GameStatus == GameStatus.GAME_END) return;
        ComeBackIfRefused(room, me, interval);
        me.UpdatePosition(); // sends the position to the room
    }

    void ComeBackIfRefused(Game room, ClassicFigure me, float passed)
    {
        bool isMatchRunning = room.GameStatus is GameStatus.IN_PROGRESS or GameStatus.IN_ISLAND;
        var roomPosition = me.Player is { IsSpectator: false } player ? player.Position : null;
        if (!isMatchRunning || roomPosition is null)
        {
            mRejectedMoves.Forget();
            return;
        }
        // Each update from the room brings a new object, even if the position is the same.
        if (ReferenceEquals(roomPosition, mLastPosition)) return;
        mLastPosition = roomPosition;
        Vector2 placeInRoom = new(roomPosition.GetPosX(), roomPosition.GetPosY());
        if (mRejectedMoves.Check(placeInRoom, me.Node.WorldPosition, passed) is { } there) me.PutBack(there);
    }
}
