namespace Client;

/// <summary>
/// Recognises that the room has rejected the player's last moves, since it keeps sending the same position. A slow connection, over which no positions
/// arrive for a while, isn't mistaken for a rejection.
/// </summary>
sealed class RejectedMoves
{
    const float kHeldSeconds = 0.7f, kMinDistance = 0.6f;

    Vector2? mLastPosition;
    float mHeldFor;

    /// <summary>Called for each new position that the room has sent for the local player.</summary>
    /// <param name="roomPosition">The player's position in the room's data.</param>
    /// <param name="ownPosition">The position of the player's figure on the map.</param>
    /// <param name="passed">Interval at which the player's position is sent, in seconds.</param>
    /// <returns>Position to which the player has to return; null as long as the room may still accept the new one.</returns>
    public Vector2? Check(Vector2 roomPosition, Vector2 ownPosition, float passed)
    {
        bool isHeld = roomPosition == mLastPosition && Vector2.Distance(roomPosition, ownPosition) > kMinDistance;
        mHeldFor = isHeld ? mHeldFor + passed : 0;
        mLastPosition = roomPosition;
        if (mHeldFor < kHeldSeconds) return null;
        mHeldFor = 0;
        return roomPosition;
    }

    public void Forget() => mHeldFor = 0;
}
