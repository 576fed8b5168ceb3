/*
 * Multiplies a base speed by a configured factor, then by bonuses for role and game mode.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>How fast people walk where they do not fight.</summary>
public static class WalkSpeed
{
    const float kPerSecond = 6, kGhost = 1.2f, kDevilInPrison = 1.05f;

    extension(GameManager game)
    {
        public float PlayerWalkSpeed(bool isGhost, bool IsDevil, bool petSpeedPower)
        {
            var room = game.GameData.Game?.GameSettings;
            // General settings win over the room's; with neither, the speed is 6.
            float speed = (float)(game.GameData.State.GeneralSettings()?.playerSpeed ?? room?.PlayerSpeed ?? 1) * kPerSecond;
            if (isGhost && room?.Mode != GameMode.SQUID_ROYALE) speed *= kGhost;
            // Bonuses multiply: a ghost devil here gets 6 * 1.2 * 1.05 = 7.56 at factor 1.
            return IsDevil && room?.Mode == GameMode.COPS_N_ROBBERS ? speed * kDevilInPrison : speed;
        }
    }
}
