using Protocol.Rooms;
using Protocol.Rooms.Classic;

namespace Client;

/// <summary>Connects a lobby figure to a classic room: uploads the position of the local player's figure, and moves the figures of the others.</summary>
public sealed class ClassicWalker : Component
{
    const int kDefaultUploadsPerSecond = 10;

    AcsLobbyPlayerController mFigure = null!;
    Game? mRoom;
    Position? mLastPosition;
    double mNextUpload;

    protected override void OnCreated() => mFigure = Node.Get<AcsLobbyPlayerController>()!;

    protected override void OnFrame()
    {
        var game = GameManager.GetInstance();
        // A full state replaces the room and all its players.
        if (game.GameData.Game != mRoom)
        {
            mRoom = game.GameData.Game;
            mFigure.ClassicPlayer = game.GameData.GetPlayerById(mFigure.PlayerId);
        }
        if (mFigure.ClassicPlayer is not { IsSpectator: false } player) return;
        if (player.IsMe) Upload(game, player);
        // Each position that arrives is a new object.
        else if (player.Position is { } at && !ReferenceEquals(at, mLastPosition))
        {
            mLastPosition = at;
            mFigure.targetPos = new(at.GetPosX(), at.GetPosY());
            mFigure.FlipPlayer(at.GetDirection());
        }
    }

    void Upload(GameManager game, Player me)
    {
        if (Clock.AppNow < mNextUpload) return;
        if (LobbyManager.GetInstance() is not { sendPositionUpdates: true } || !game.SFS.IsConnectedToGameRoom()) return;
        int uploadsPerSecond = mRoom!.RefreshRate > 0 ? mRoom.RefreshRate : kDefaultUploadsPerSecond;
        mNextUpload = Clock.AppNow + 1.0 / uploadsPerSecond;
        var position = new Position(Node.WorldPosition.X, Node.WorldPosition.Y, ventId: null, hiddenAtId: null, mFigure.playerDirection,
            animationState: (int)PlayerState.None);
        game.SFS.Move(position, lastServerPosition: me.Position);
    }
}
