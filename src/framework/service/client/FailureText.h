#pragma once

#include <exception>
#include <string>

// What reports to support say of a failure.
namespace service {

/// "login,-98" and a line break; empty when no request has failed.
std::string DescribeFailedRequest();
/// With its status, if it has one.
std::string DescribeFailure(const std::exception_ptr& error);

}  // namespace service
