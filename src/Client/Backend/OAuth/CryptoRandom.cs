using System.Buffers.Binary;
using System.Security.Cryptography;

namespace Vexo.Backend.OAuth;

/// <summary>Chance that nobody can foresee, wherever a <see cref="Random"/> is wanted.</summary>
public sealed class CryptoRandom : Random
{
    readonly RandomNumberGenerator _rng = RandomNumberGenerator.Create();
    readonly byte[] _uint32Buffer = new byte[sizeof(uint)];

    public CryptoRandom() { }
    public CryptoRandom(int ignoredSeed) { }

    public override int Next() => (int)(Draw() & int.MaxValue);
    public override int Next(int maxValue) => Next(0, maxValue);

    public override int Next(int minValue, int maxValue)
    {
        ArgumentOutOfRangeException.ThrowIfLessThan(maxValue, minValue);
        return minValue == maxValue ? minValue : RandomNumberGenerator.GetInt32(minValue, maxValue);
    }

    public override double NextDouble() => Math.ScaleB(Draw(), -32);
    public override void NextBytes(byte[] buffer) => _rng.GetBytes(buffer);

    protected override double Sample() => NextDouble();

    uint Draw()
    {
        _rng.GetBytes(_uint32Buffer);
        return BinaryPrimitives.ReadUInt32LittleEndian(_uint32Buffer);
    }
}
