namespace Kelvo.Server.Tests;

/// <summary>A test that needs other loopback addresses than 127.0.0.1. macOS has only that one.</summary>
public sealed class ManyAddressesFactAttribute : FactAttribute
{
    public ManyAddressesFactAttribute()
    {
        if (OperatingSystem.IsMacOS())
            Skip = "macOS has only one loopback address";
    }
}
