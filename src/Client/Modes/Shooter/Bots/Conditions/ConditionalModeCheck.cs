using Client;
using Protocol.Rooms;

namespace Quorrels.AI;

/// <summary>Whether the match is of the given kind: a battle royale or a team match.</summary>
public sealed class ConditionalModeCheck : Conditional
{
    public CheckMode checkMode;

    public enum CheckMode { BR, TDM }

    protected override bool Holds
    {
        get
        {
            var wantedMode = checkMode == CheckMode.BR ? GameMode.BATTLE_ROYALE : GameMode.QUORREL;
            return GameManager.GetInstance().Mode == wantedMode;
        }
    }
}
