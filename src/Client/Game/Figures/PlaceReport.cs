using Protocol.Rooms;
using Protocol.Rooms.Classic;

namespace Client;

/// <summary>Tells a classic room as often as it wishes where I am, and brings me back to where it holds me: then it did not believe my last steps.</summary>
public sealed class PlaceReport : Component
{
    const float kRefusedAfter = 0.7f, kRefusedWay = 0.6f;
    const int kSlowest = 10;

    Position? mLastSaid;
    float mRefusedFor;
    double mNext;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>Counts real time: a slow match is still told as often.</summary>
    protected override void OnFrame()
    {
        if (Clock.AppNow < mNext || Game.GameData.Game is not { } room || Game.GetMyClassicFigure() is not { IsCarried: false } me) return;
        float pause = 1f / (room.RefreshRate > 0 ? room.RefreshRate : kSlowest);
        mNext = Math.Max(mNext + pause, Clock.AppNow);
        if (room.GameStatus == GameStatus.GAME_END) return;
        ComeBackIfRefused(room, me, pause);
        me.UpdatePosition();
    }

    /// <summary>A line that falters says nothing at all. A room that does not believe me says the same place anew.</summary>
    void ComeBackIfRefused(Game room, ClassicFigure me, float passed)
    {
        if (room.GameStatus is not (GameStatus.IN_PROGRESS or GameStatus.IN_ISLAND) || me.Player is not { IsSpectator: false, Position: { } said })
        {
            mRefusedFor = 0;
            return;
        }
        if (ReferenceEquals(said, mLastSaid)) return;
        var there = new Vector2(said.GetPosX(), said.GetPosY());
        bool isStill = mLastSaid is { } last && last.X == said.X && last.Y == said.Y;
        mLastSaid = said;
        mRefusedFor = isStill && Vector2.Distance(there, me.Node.WorldPosition) > kRefusedWay ? mRefusedFor + passed : 0;
        if (mRefusedFor < kRefusedAfter) return;
        mRefusedFor = 0;
        me.PutBack(there);
    }
}
