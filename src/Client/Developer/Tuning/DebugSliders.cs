/*
 * Keys that tie slider events to a DebugSlider, which compares them exactly with its mName, so a
 * text changed here must be changed there too.
 */
namespace Client;

/// <summary>Names of the numbers that debug sliders can change.</summary>
public static class DebugSliders
{
    /// <summary>
    /// DebugPanel sets the four aiming sliders from the game settings.
    /// </summary>
    public const string MAX_AIM_SPEED = "MaxAimSpeed";
    public const string MIN_AIM_SPEED = "MinAimSpeed";
    public const string AIM_ACCELERATION = "AimAcceleration";
    public const string AIM_ASSIST_ANGLE = "AimAssistAngle";
    public const string MOV_SPEED_MUL_SHOOT = "MovementSpeedMultiplierShooting";
    public const string MOVEMENT_SPEED = "MovementSpeed";
    public const string MOVEMENT_ACCELERATION = "MovementAcceleration";
    public const string MOVEMENT_DECELERATION = "MovementDeceleration";
}
