using Protocol.Rooms;
using Protocol.Rooms.Classic;

namespace Client;

/// <summary>Tells a classic room as often as it wishes where I am, and brings me back to where it holds me: then it did not believe my last steps.</summary>
public sealed class PlaceReport : Component
{
    const int kSlowest = 10;

    readonly HeldPlace mHeld = new();
    Position? mLastSaid;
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

    void ComeBackIfRefused(Game room, ClassicFigure me, float passed)
    {
        if (room.GameStatus is not (GameStatus.IN_PROGRESS or GameStatus.IN_ISLAND) || me.Player is not { IsSpectator: false, Position: { } said })
        {
            mHeld.Forget();
            return;
        }
        if (ReferenceEquals(said, mLastSaid)) return;
        mLastSaid = said;
        if (mHeld.Hear(new(said.GetPosX(), said.GetPosY()), me.Node.WorldPosition, passed) is { } there) me.PutBack(there);
    }
}
