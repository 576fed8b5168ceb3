namespace Client;

/// <summary>Calculates where to aim so that a bullet meets a moving target.</summary>
public static class LeadingAim
{
    /// <returns>
    /// The vector from the shooter to the meeting point, the seconds until then, and the meeting point.
    /// If the bullet can't reach the target: the vector to the target, 0, and the target's position.
    /// </returns>
    public static (Vector2 Aim, float timeToImpact, Vector2 bulletPredictionAimPoint) GetLeadingAim(
        Vector2 target, Vector2 shooter, Vector2 velocity, float speed)
    {
        var offset = target - shooter;
        // The bullet meets the target after the time for which a * time² + b * time + c is 0.
        float a = velocity.LengthSquared() - speed * speed;
        float b = 2 * Vector2.Dot(velocity, offset);
        float c = offset.LengthSquared();
        float discriminant = b * b - 4 * a * c;
        // If bullet and target are equally fast, a is 0, and the formula below would divide by it.
        if (speed <= 0 || a == 0 || discriminant < 0) return (offset, 0, target);
        float root = MathF.Sqrt(discriminant);
        // The other solution, with + root, is later or in the past.
        float time = (-b - root) / (2 * a);
        if (!float.IsFinite(time) || time < 0) return (offset, 0, target);
        var aim = offset + velocity * time;
        // Apart from rounding, aim.Length() / speed is the same as time.
        return (aim, aim.Length() / speed, shooter + aim);
    }
}
