/*
 * Checks the order and equality of commits, which hold bytes and a dictionary of metadata. Order
 * depends on the "last-modified" entry, read in several notations; equality depends on the
 * content.
 */
using Zumlo.CloudStorage;
using Zumlo.Synchronization;

namespace Quillfen.Tallyvale.Tests;

public sealed class CommitTests
{
    static Commit Changed(string time) => new(new Dictionary<string, string> { ["last-modified"] = time });

    /// <summary>
    /// A negative result puts the local version first. Times are compared as instants: 10:00 at
    /// +02:00 is 08:00 universal time and so earlier than 09:00, and one instant in two notations
    /// gives 0.
    /// </summary>
    [Theory]
    [InlineData("2026-05-04T10:00:00.0000000Z", "2026-05-04T09:00:00.0000000Z", -1)]
    [InlineData("2026-05-04T10:00:00.0000000+02:00", "05/04/2026 09:00:00", 1)]
    [InlineData("01/01/0001 00:00:00", "Mon, 04 May 2026 09:00:00 GMT", 1)]
    [InlineData("Mon, 04 May 2026 09:00:00 GMT", "2026-05-04T09:00:00.0000000Z", 0)]
    public void The_version_changed_later_comes_first(string local, string remote, int expected)
    {
        Assert.Equal(expected, Changed(local).CompareTo(Changed(remote)));
        Assert.Equal(-expected, Changed(remote).CompareTo(Changed(local)));
    }

    [Fact]
    public void A_version_keeps_its_own_copy_and_equals_one_with_the_same_content()
    {
        var data = new byte[] { 1, 2 };
        var metadata = new Dictionary<string, string> { ["a"] = "1", ["last-modified"] = "" };
        var commit = new Commit(data, metadata);
        var same = new Commit(data, metadata);
        Assert.Equal(same, commit);

        // Changes the caller's array and dictionary; the commit must still equal its twin.
        data[0] = 3;
        metadata["a"] = "2";
        Assert.Equal(same, commit);
        Assert.NotEqual(new Commit(data, commit.Metadata), commit);
        Assert.NotEqual(new Commit([1, 2], metadata), commit);

        Assert.Equal(["a"], commit.GetUnmanagedMetadata().Keys);
        // Once cleaned, there is nothing to filter out, and the commit hands over its own
        // dictionary and not a copy.
        Assert.Same(commit.Metadata, commit.CleanManagedMetadataFields().GetUnmanagedMetadata());
    }
}
