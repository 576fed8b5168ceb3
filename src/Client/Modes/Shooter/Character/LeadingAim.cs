namespace Client;

/// <summary>Where to aim so that a bullet meets somebody who walks on.</summary>
public static class LeadingAim
{
    /// <returns>
    /// The way from the shooter to the meeting point, the seconds until then, and that point; straight at him and no wait where they can't meet.
    /// </returns>
    public static (Vector2 Aim, float timeToImpact, Vector2 bulletPredictionAimPoint) GetLeadingAim(
        Vector2 target, Vector2 shooter, Vector2 velocity, float speed)
    {
        var way = target - shooter;
        float a = velocity.LengthSquared() - speed * speed, b = 2 * Vector2.Dot(velocity, way), c = way.LengthSquared();
        float under = b * b - 4 * a * c;
        if (speed <= 0 || a == 0 || under < 0) return (way, 0, target);
        float root = MathF.Sqrt(under), first = (-b + root) / (2 * a), second = (-b - root) / (2 * a);
        float time = first > 0 && second > first ? first : second;
        if (!float.IsFinite(time) || time < 0) return (way, 0, target);
        var aim = way + velocity * time;
        return (aim, aim.Length() / speed, shooter + aim);
    }
}
