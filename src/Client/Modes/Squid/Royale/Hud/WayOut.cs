using Protocol.Rooms;

namespace Client;

/// <summary>The buttons that lead out of a match before it ends: eliminated players get their rewards, and spectators go home.</summary>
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
