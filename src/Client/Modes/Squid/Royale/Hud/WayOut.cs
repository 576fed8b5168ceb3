using Protocol.Rooms;

namespace Client;

/// <summary>Who is out need not wait for the end: his rewards come as soon as he leaves. Who only watches goes home.</summary>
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
