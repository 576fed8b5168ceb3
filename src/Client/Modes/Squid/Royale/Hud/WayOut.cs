using Protocol.Rooms;

namespace Client;

/// <summary>Buttons for leaving a match before it ends: one takes eliminated players to their rewards, the other takes spectators to the home screen.</summary>
public sealed class WayOut : Component
{
    [Field] Button mToRewards = null!, mQuit = null!;

    protected override void OnCreated()
    {
        mToRewards.Tapped += MatchQuitting.QuittingConfirm;
        mQuit.Tapped += MatchQuitting.QuittingConfirm;
    }

    protected override void OnFrame()
    {
        var me = GameManager.GetInstance().GameData.GetMyPlayer();
        mQuit.Node.Active = me is { IsSpectator: true };
        mToRewards.Node.Active = me is { IsSpectator: false, IsDead: true };
    }
}
