namespace Server;

static class RandomExtensions
{
    /// <summary>Random number between the two ends of the range.</summary>
    public static double Between(this Random chance, double[] range) => range[0] + chance.NextDouble() * (range[1] - range[0]);

    /// <summary>Draws one of the candidates, with a probability in proportion to its weight.</summary>
    public static T Pick<T>(this Random chance, IEnumerable<T> candidates, Func<T, double> weight)
    {
        var remaining = chance.NextDouble() * candidates.Sum(weight);
        foreach (var candidate in candidates)
        {
            remaining -= weight(candidate);
            if (remaining < 0)
                return candidate;
        }
        return candidates.Last();
    }
}
